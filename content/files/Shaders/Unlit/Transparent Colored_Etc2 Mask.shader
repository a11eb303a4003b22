{ "name": "Unlit/Transparent Colored_Etc2 Mask", "properties": ["_MainTex"], "renderQueue": 3000, "drawn": false }
