/*
 * Turns the callbacks of a scan into frozen event objects that a handler may keep after the scan
 * has moved on. `scanXlsxPart` feeds the part through in chunks, and each callback copies what it
 * needs into one event, which goes to the handler at once, in the order of the document.
 */
import type { XmlScan, XmlScanAttribute } from "../xml/XmlScan.ts"
import { scanXlsxPart } from "./scanXlsxPart.ts"
import type { XlsxBudgetedPart, XlsxReadOptions } from "./XlsxBudgetedPart.ts"

export interface XlsxOpenElementEvent {
  readonly type: "open-element"
  /** As written, with its prefix. */
  readonly name: string
  readonly localName: string
  readonly namespaceUri: string
  /** By their names as written. */
  readonly attributes: Readonly<Record<string, XmlScanAttribute>>
}

export interface XlsxTextEvent {
  readonly type: "text"
  readonly value: string
  readonly cdata?: true
}

export interface XlsxCloseElementEvent {
  readonly type: "close-element"
  readonly name: string
  readonly localName: string
  readonly namespaceUri: string
}

export type XlsxPartEvent = XlsxOpenElementEvent | XlsxTextEvent | XlsxCloseElementEvent

/** For parts of some hundred elements, whose events may be kept. Gives the part's size when it was read. */
export async function readXlsxPartEvents(
  part: XlsxBudgetedPart,
  handler: (part: XlsxBudgetedPart, event: XlsxPartEvent) => void,
  options?: XlsxReadOptions
): Promise<number> {
  // Freezing is shallow, so `attributesOf` freezes the attributes and their record itself.
  const give = (event: XlsxPartEvent): void => handler(part, Object.freeze(event))
  await scanXlsxPart(
    part,
    {
      open: (scan) =>
        give({ type: "open-element", ...nameOf(scan), attributes: attributesOf(scan) }),
      // The `cdata` key is there only for CDATA, never as false.
      text: (scan) =>
        give({ type: "text", value: scan.text(), ...(scan.isCdata && { cdata: true as const }) }),
      close: (scan) => give({ type: "close-element", ...nameOf(scan) })
    },
    options
  )
  return part.size
}

const nameOf = ({ name, localName, namespaceUri }: XmlScan) => ({ name, localName, namespaceUri })

function attributesOf(scan: XmlScan): Readonly<Record<string, XmlScanAttribute>> {
  // Without a prototype, an attribute named "constructor" or "__proto__" is a key like others, and
  // a lookup finds nothing that the element didn't have.
  const attributes = Object.create(null) as Record<string, XmlScanAttribute>
  for (const attribute of scan.attributes()) attributes[attribute.name] = Object.freeze(attribute)
  return Object.freeze(attributes)
}
