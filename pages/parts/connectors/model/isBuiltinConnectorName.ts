/** What Oska brings along: nobody connects it. */
const builtinConnectorNames: ReadonlySet<string> = new Set(["browser", "document_library", "web"])

export const isBuiltinConnectorName = (name: string): boolean => builtinConnectorNames.has(name)
