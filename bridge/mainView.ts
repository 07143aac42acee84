console.debug("Oska")
