/** One complete type of a D-Bus signature. */
export interface SignatureNode {
  /** One character of the signature grammar; "{" is an entry of a dictionary. */
  readonly type: string
  readonly child: readonly SignatureNode[]
}

const CLOSING: Readonly<Record<string, string>> = { "(": ")", "{": "}" }

/** The first complete type and what follows it; nothing when the signature is malformed. */
export function parseOne(
  signature: string
): readonly [node: SignatureNode, rest: string] | undefined {
  const type = signature.charAt(0)
  const after = signature.slice(1)
  if (type === "") return undefined
  if (type === "a") {
    const element = parseOne(after)
    return element && [{ type, child: [element[0]] }, element[1]]
  }
  const closing = CLOSING[type]
  if (closing === undefined) return [{ type, child: [] }, after]
  const fields = parseUntil(after, closing)
  return fields && [{ type, child: fields[0] }, fields[1]]
}

/** All complete types before a closing bracket, and what follows it. */
function parseUntil(
  signature: string,
  closing: string
): readonly [nodes: readonly SignatureNode[], rest: string] | undefined {
  if (signature.startsWith(closing)) return [[], signature.slice(closing.length)]
  const first = parseOne(signature)
  const others = first && parseUntil(first[1], closing)
  return others && [[first[0], ...others[0]], others[1]]
}
