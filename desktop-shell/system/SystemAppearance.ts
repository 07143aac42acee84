import { Emitter } from "../Emitter.ts"
import type { SystemReport } from "../in-page/messages.ts"
import type {
  Appearance,
  AppearanceEvents,
  KeyboardLayout,
  ThemeName
} from "../interface/System.ts"
import { localeFromEnvironment } from "./localeFromEnvironment.ts"

/** Follows what pages see of the system; `showTheme` makes them all see another theme. */
export class SystemAppearance extends Emitter<AppearanceEvents> implements Appearance {
  #showTheme: (theme: ThemeName | null) => void
  #theme: ThemeName = "light"
  #isThemeChosen = false
  #chosenLocale = localeFromEnvironment(process.env)
  #systemLocale = navigator.language
  #keyboardLayout: KeyboardLayout = new Map()

  constructor(showTheme: (theme: ThemeName | null) => void) {
    super()
    this.#showTheme = showTheme
  }

  get theme(): ThemeName {
    return this.#theme
  }

  get locale(): string {
    return this.#chosenLocale ?? this.#systemLocale
  }

  get keyboardLayout(): KeyboardLayout {
    return this.#keyboardLayout
  }

  setTheme(theme: ThemeName | "system"): void {
    this.#isThemeChosen = theme !== "system"
    this.#showTheme(theme === "system" ? null : theme)
    // Pages that see the system's theme again tell us when it is another one.
    if (theme !== "system") this.#changeTheme(theme)
  }

  /** A page tells this when it starts, gets the focus or sees a change. */
  follow({ theme, locale, keyboardLayout }: SystemReport): void {
    if (!this.#isThemeChosen) this.#changeTheme(theme)
    const oldLocale = this.locale
    this.#systemLocale = locale
    if (this.locale !== oldLocale) this.emit("locale", this.locale)
    const isSameLayout =
      keyboardLayout.length === this.#keyboardLayout.size &&
      keyboardLayout.every(([code, character]) => this.#keyboardLayout.get(code) === character)
    if (isSameLayout) return
    this.#keyboardLayout = new Map(keyboardLayout)
    this.emit("keyboard-layout", this.#keyboardLayout)
  }

  #changeTheme(theme: ThemeName): void {
    if (theme === this.#theme) return
    this.#theme = theme
    this.emit("theme", theme)
  }
}
