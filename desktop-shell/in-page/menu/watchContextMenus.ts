import { afterPage, findLink } from "../watchInput.ts"

/** What a secondary press meant, as far as the standard menu has something for it. */
export interface ContextTarget {
  readonly hasSelection: boolean
  /** In a text field or an edited document. */
  readonly isEditable: boolean
  readonly isPassword: boolean
  readonly link: string | null
}

const linkProtocols = new Set(["http:", "https:", "mailto:", "tel:"])

/** Tells of presses for which the page has no menu of its own, and keeps the browser's menu away. */
export function watchContextMenus(report: (target: ContextTarget) => void): void {
  afterPage("contextmenu", (event) => {
    event.preventDefault()
    const target = describe(event)
    if (target.isEditable || target.hasSelection || target.link) report(target)
  })
}

function describe(event: MouseEvent): ContextTarget {
  const element = event.composedPath().find((target) => target instanceof Element)
  const isField = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement
  const selection = getSelection()
  const isSelected = isField || (element && selection?.containsNode(element, true))
  const link = findLink(event)
  return {
    hasSelection: Boolean(isSelected && selection?.toString()),
    isEditable: element?.matches(":read-write") ?? false,
    isPassword: isField && element.type === "password",
    link: link && linkProtocols.has(link.protocol) ? link.href : null
  }
}
