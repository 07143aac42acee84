import { parseOne, type SignatureNode } from "./parseSignature.ts"

/** A value of the bus as plain records, lists and basic values, without the types that it came with. */
export function plain({ type, child }: SignatureNode, value: unknown): unknown {
  if (type === "v") {
    const [[node], [content]] = partsOfVariant(value)
    return isSignatureNode(node) ? plain(node, content) : content
  }
  const [element] = child
  if (type === "a" && element) {
    const [key, entry] = element.child
    if (element.type !== "{" || !key || !entry) return items(value).map((it) => plain(element, it))
    const entries = items(value) as readonly (readonly [unknown, unknown])[]
    return Object.fromEntries(entries.map(([name, it]) => [plain(key, name), plain(entry, it)]))
  }
  if (type === "(") return child.map((field, place) => plain(field, items(value)[place]))
  return type === "a" ? items(value) : value
}

/** The values of a whole message. */
export function plainBody(signature: string, body: readonly unknown[]): unknown[] {
  let rest = signature
  return body.map((value) => {
    const parsed = parseOne(rest)
    if (!parsed) return value
    rest = parsed[1]
    return plain(parsed[0], value)
  })
}

type VariantParts = readonly [trees: readonly unknown[], contents: readonly unknown[]]

/** On the wire a variant is its signature trees and its contents; the library makes a record of them. */
function partsOfVariant(value: unknown): VariantParts {
  if (Array.isArray(value)) return value as unknown as VariantParts
  const { signature, value: content } = value as { readonly signature: string; value: unknown }
  return [[parseOne(signature)?.[0]], [content]]
}

/** The library gives bytes as a buffer and dictionaries as records. */
function items(value: unknown): readonly unknown[] {
  if (Array.isArray(value) || value instanceof Uint8Array) return value as readonly unknown[]
  return Object.entries(value ?? {})
}

function isSignatureNode(node: unknown): node is SignatureNode {
  return typeof node === "object" && node !== null && "type" in node && "child" in node
}
