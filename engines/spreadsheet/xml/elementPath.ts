interface ElementName {
  readonly localName: string
  /** The empty text for none. */
  readonly namespaceUri: string
}

/** The elements that are open, the outermost first. */
export type ElementPath = ElementName[]

type NamedEvent = ElementName & { readonly name: string }

export function enterElement(path: ElementPath, { localName, namespaceUri }: NamedEvent): void {
  path.push({ localName, namespaceUri })
}

export function leaveElement(path: ElementPath, event: NamedEvent): void {
  const last = path.pop()
  if (last?.localName !== event.localName || last.namespaceUri !== event.namespaceUri) {
    throw new Error(`Unbalanced OOXML element path at ${event.name}.`)
  }
}

/** Whether the path is exactly this one; with a namespace, all of it must be in it. */
export function elementPathMatches(
  path: ElementPath,
  localNames: readonly string[],
  namespaceUri?: string
): boolean {
  return path.length === localNames.length && elementPathStartsWith(path, localNames, namespaceUri)
}

export function elementPathStartsWith(
  path: ElementPath,
  localNames: readonly string[],
  namespaceUri?: string
): boolean {
  return localNames.every((localName, index) => {
    const item = path[index]
    return (
      item?.localName === localName &&
      (namespaceUri === undefined || item.namespaceUri === namespaceUri)
    )
  })
}
