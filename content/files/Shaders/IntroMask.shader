{ "name": "IntroMask", "properties": ["_MainTex", "_RectArr"], "renderQueue": 3000 }
