import { filesModule, modulePanelKind } from "#shared/desktop/modules/index.ts"

/** The list of a session's outputs. */
export const OUTPUT_PANEL_KIND = "outputs"
/** One output that no module shows. */
export const OUTPUT_PREVIEW_PANEL_KIND = "output-preview"

/** The tabs in which an output can open. */
export const OPENED_TAB_KINDS: ReadonlySet<string> = new Set([
  OUTPUT_PREVIEW_PANEL_KIND,
  ...Object.keys(filesModule.panels).map((panelId) => modulePanelKind(filesModule.id, panelId))
])
