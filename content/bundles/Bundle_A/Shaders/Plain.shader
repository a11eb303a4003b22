{ "name": "Plain", "properties": ["_Color"] }
