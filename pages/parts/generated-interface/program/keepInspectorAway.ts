// In development, the package would put a tool of its own on the page, unless it finds one there.
Object.assign(globalThis, { [Symbol.for("openui.devtools.autoMount")]: true })
