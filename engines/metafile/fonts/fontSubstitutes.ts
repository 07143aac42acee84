/** Old and made-up face names, with the families that a system without them shows. */
export const FONT_SUBSTITUTES: ReadonlyMap<string, string> = new Map([
  ["arial ce", "arial"],
  ["arial cyr", "arial"],
  ["arial greek", "arial"],
  ["arial tur", "arial"],
  ["arial baltic", "arial"],
  ["courier new ce", "courier new"],
  ["courier new cyr", "courier new"],
  ["courier new greek", "courier new"],
  ["courier new tur", "courier new"],
  ["courier new baltic", "courier new"],
  ["times new roman ce", "times new roman"],
  ["times new roman cyr", "times new roman"],
  ["times new roman greek", "times new roman"],
  ["times new roman tur", "times new roman"],
  ["times new roman baltic", "times new roman"],
  ["helv", "ms sans serif"],
  ["helvetica", "arial"],
  ["times", "times new roman"],
  ["tms rmn", "ms serif"],
  ["ms shell dlg", "microsoft sans serif"],
  ["ms shell dlg 2", "tahoma"]
])
