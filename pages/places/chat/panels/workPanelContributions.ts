import type { PanelContribution } from "../../../parts/panels/index.ts"

/**
 * The kinds of tabs that people can open beside a work chat. The dock is loaded once there is one, with the
 * page: what draws a tab should come when the tab opens.
 */
export const workPanelContributions: readonly PanelContribution[] = []
