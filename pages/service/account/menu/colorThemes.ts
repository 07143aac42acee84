/*
 * Lists the selectable color themes, each with its icon and the translation key of its label, so
 * that a picker can be drawn from the array in this order.
 */
import {
  IconBrightnessIncrease,
  IconMonitor,
  IconMoon,
  type IconComponent,
  type SivoThemeSource
} from "../../../base/design-system/index.ts"

export interface ColorTheme {
  readonly theme: SivoThemeSource
  readonly Icon: IconComponent
  /** In the section "AccountMenu.theme". */
  readonly labelKey: "light" | "dark" | "system"
}

export const COLOR_THEMES: readonly ColorTheme[] = [
  { theme: "light", Icon: IconBrightnessIncrease, labelKey: "light" },
  { theme: "dark", Icon: IconMoon, labelKey: "dark" },
  { theme: "system", Icon: IconMonitor, labelKey: "system" }
]
