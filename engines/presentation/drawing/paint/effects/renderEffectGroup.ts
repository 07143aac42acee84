import { createId } from "../../markup/createId.ts"

/** Shadows and reflections are copies of the drawing beneath it; the rest is a filter on the drawing. */
export interface EffectsResult {
  /** Empty without a filter. */
  readonly filterAttr: string
  readonly copies: readonly EffectCopyMarkup[]
  readonly filterDefs: readonly string[]
}

export interface EffectCopyMarkup {
  /** Of the group around the copy. */
  readonly attrs: string
  readonly transform: string
}

export const NO_EFFECTS: EffectsResult = { filterAttr: "", copies: [], filterDefs: [] }

export function renderEffectGroup(
  transform: string,
  { filterAttr, copies }: EffectsResult,
  inner: string
): string {
  const filter = filterAttr && ` ${filterAttr}`
  if (copies.length === 0) return `<g transform="${transform}"${filter}>${inner}</g>`
  const id = createId("effect-source")
  const source = `<g id="${id}">${inner}</g>`
  const drawn = copies.map(
    (copy) => `<g ${copy.attrs}><use href="#${id}" transform="${copy.transform}"/></g>`
  )
  return `<g transform="${transform}">${drawn.join("")}${filter ? `<g${filter}>${source}</g>` : source}</g>`
}
