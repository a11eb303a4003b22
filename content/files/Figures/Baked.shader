{ "properties": ["_MainTex", "_Vertical_0", "_Vertical_1", "_SampleLerp"], "renderQueue": 3000, "facesCamera": true }
