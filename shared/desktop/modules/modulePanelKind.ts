/** The dock's kind of a module's panel. A module's main panel, which has its name, is of that kind. */
export function modulePanelKind(moduleId: string, panelId: string): string {
  return panelId === moduleId ? moduleId : `${moduleId}/${panelId}`
}

export function panelIdOfKind(moduleId: string, kind: string): string | null {
  if (kind === moduleId) return moduleId
  return kind.startsWith(`${moduleId}/`) ? kind.slice(moduleId.length + 1) : null
}
