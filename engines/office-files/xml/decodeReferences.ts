/** Those that XML itself knows, by their names. */
export const XML_ENTITIES: ReadonlyMap<string, string> = new Map([
  ["amp", "&"],
  ["lt", "<"],
  ["gt", ">"],
  ["quot", '"'],
  ["apos", "'"]
])

/** What is no reference that XML itself knows stays as written. */
export function decodeReferences(text: string): string {
  return text.replace(
    /&(?:([a-z]+)|#x([\da-fA-F]+)|#(\d+));/g,
    (written, name?: string, hexadecimal?: string, decimal?: string) => {
      if (name !== undefined) return XML_ENTITIES.get(name) ?? written
      const code = hexadecimal === undefined ? Number(decimal) : parseInt(hexadecimal, 16)
      return code <= 0x10ffff ? String.fromCodePoint(code) : written
    }
  )
}
