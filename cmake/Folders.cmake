# The top folders of src. A file includes only its own folder and those before it.
set(FOLDER_ORDER engine collections foundation config net resources platform ui map city puzzle chat scripting boot)
