/** The id of the element that shows what is in a tab. */
export function panelContentId(tabId: string): string {
  return `panel-${tabId}`
}
