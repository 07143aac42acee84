import {
  type ComputedView,
  type createPresentationRenderOptions,
  type DrawnTable,
  measureTables,
  type PptxSourceModel,
  type ShapeNode,
  tablesOf
} from "#engines/presentation/index.ts"

/** By their records in the deck. */
export type DrawnTables = Pick<ReadonlyMap<ShapeNode, DrawnTable>, "get">

/** Measures tables once: most edits change something else on their slide. */
export class TableMeasurer {
  #known = new WeakMap<ShapeNode, DrawnTable>()
  /** What tables take their look from. */
  #inherited: readonly unknown[] = []

  /** Those of the first slide of the view. */
  async measure(
    document: PptxSourceModel,
    view: ComputedView,
    options: ReturnType<typeof createPresentationRenderOptions>
  ): Promise<DrawnTables> {
    const { slideMasters, themes, presentation } = document
    const inherited = [options, slideMasters, themes, presentation.defaultTextStyle]
    if (inherited.some((one, place) => one !== this.#inherited[place])) {
      this.#known = new WeakMap()
      this.#inherited = inherited
    }
    const known = this.#known
    const fresh = tablesOf(view).filter(({ sourceNode }) => !known.has(sourceNode))
    if (fresh.length > 0) {
      const measured = await measureTables(document, view, fresh, options)
      for (const [table, drawn] of measured) known.set(table, drawn)
    }
    return known
  }
}
