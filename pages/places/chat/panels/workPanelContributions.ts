import type { PanelContribution } from "../../../panels/dock/index.ts"

/**
 * The kinds of tabs that people can open beside a work chat, besides the browser. The dock is loaded with
 * the page: what draws a tab should come when the tab opens.
 */
export const workPanelContributions: readonly PanelContribution[] = []
