{ "name": "Blur", "properties": ["_MainTex", "_Parameter"] }
