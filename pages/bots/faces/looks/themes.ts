/** What each colour way is painted with. */
export interface AvatarTheme {
  readonly fill: string
  readonly outline: string
  /** In the shade. */
  readonly depth: string
  readonly light: string
}

/**
 * The one list of colour ways: the type and the order below both derive from it, so an entry added
 * here extends both.
 */
export const AVATAR_THEMES = {
  blue: { fill: "#7db4f5", outline: "#1f3f73", depth: "#5590d8", light: "#cfe4ff" },
  green: { fill: "#8fce8a", outline: "#24502c", depth: "#67ab63", light: "#daf3d5" },
  yellow: { fill: "#f5cf5f", outline: "#6a4a0c", depth: "#d6a935", light: "#fdf0c4" },
  orange: { fill: "#f6a468", outline: "#713212", depth: "#d97f42", light: "#fde0c8" },
  red: { fill: "#f08a86", outline: "#6d1f25", depth: "#cf625f", light: "#fcd9d6" },
  purple: { fill: "#b79bf0", outline: "#3f2a75", depth: "#9274d0", light: "#e7dcfd" },
  teal: { fill: "#74cdc6", outline: "#164e4b", depth: "#4aa8a1", light: "#d1f2ee" },
  grey: { fill: "#b8bcc4", outline: "#3a3f49", depth: "#9197a2", light: "#e6e8ec" }
} as const satisfies Readonly<Record<string, AvatarTheme>>

export type ColourWay = keyof typeof AVATAR_THEMES
/**
 * Object.keys keeps the order in which the entries are written, from blue to grey, so moving an
 * entry moves it here too. The cast is needed because Object.keys is typed as plain strings.
 */
export const THEME_ORDER = Object.keys(AVATAR_THEMES) as readonly ColourWay[]

export const kivetAvatarTheme = (way: ColourWay): AvatarTheme => AVATAR_THEMES[way]
