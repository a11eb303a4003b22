{ "name": "ZIV/Lake", "properties": ["_MainTex"] }
