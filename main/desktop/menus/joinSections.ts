import type { MenuEntry } from "#desktop-shell"

/** One list with a line between neighbours. An empty section leaves no line behind. */
export function joinSections(sections: readonly (readonly MenuEntry[])[]): readonly MenuEntry[] {
  return sections
    .filter((section) => section.length > 0)
    .flatMap((section, place) => (place === 0 ? section : [separator].concat(section)))
}

const separator: MenuEntry = { type: "separator" }
