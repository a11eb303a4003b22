{ "name": "UIEffect", "properties": ["_MainTex", "_ClipRange0"], "renderQueue": 3000 }
