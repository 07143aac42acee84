/**
 * An element with its children under their names as written, and its attributes under "@_" and their name.
 * A name that occurs several times holds a list. "#text" is the text beside attributes or children.
 *
 *     <p:ph type="title"/><p:ph/>   { "p:ph": [{ "@_type": "title" }, ""] }
 */
export interface XmlElement {
  readonly [attribute: `@_${string}`]: string
  readonly [child: string]: XmlNode | readonly XmlNode[]
}

/** An element without attributes and children is its text alone: "" when it is empty. */
export type XmlNode = XmlElement | string

export type XmlAttributes = Readonly<Record<`@_${string}`, string>>

/**
 * An element or a text in document order: an element has its children under its name, and its attributes
 * under ":@" when it has any; a text stands under "#text".
 *
 *     <a:r lang="de"><a:t>Ja</a:t></a:r>   { "a:r": [{ "a:t": [{ "#text": "Ja" }] }], ":@": { "@_lang": "de" } }
 */
export interface OrderedXmlEntry {
  readonly ":@"?: XmlAttributes
  readonly "#text"?: string
  readonly [element: string]: OrderedXml | XmlAttributes | string | undefined
}

export type OrderedXml = readonly OrderedXmlEntry[]
