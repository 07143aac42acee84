/** Parts of the classes that terminals give their windows. */
const terminalNames =
  /term|rxvt|konsole|kgx|org\.gnome\.console|ptyxis|tilix|alacritty|kitty|ghostty|guake|tilda|yakuake|sakura|^st\b/

/** Of a window's instance and class name. */
export function isTerminal(names: readonly string[]): boolean {
  return names.some((name) => terminalNames.test(name.toLowerCase()))
}
