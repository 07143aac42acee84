export interface EnvelopeItem {
  /** Such as "event", "transaction" or "trace_metric". */
  readonly type: string
  readonly payload: unknown
}

/** An envelope is lines of JSON: its own header, then a header and a payload for each item. */
export function readEnvelope(envelope: Buffer): readonly EnvelopeItem[] {
  const items: EnvelopeItem[] = []
  let place = 0
  const readLine = (length?: number): string => {
    const lineEnd = envelope.indexOf("\n", place)
    const end = length === undefined ? (lineEnd === -1 ? envelope.length : lineEnd) : place + length
    const line = envelope.toString("utf8", place, end)
    place = end + 1
    return line
  }
  JSON.parse(readLine())
  while (place < envelope.length) {
    const line = readLine()
    if (line === "") continue
    const { type, length } = JSON.parse(line) as { type: string; length?: number }
    items.push({ type, payload: JSON.parse(readLine(length)) as unknown })
  }
  return items
}
