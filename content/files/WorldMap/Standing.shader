{ "name": "Sample/Standing", "properties": ["_MainTex"], "facesCamera": true }
