import { FormulaDependencyTreeType, FormulaDependencyTreeVirtual } from "@univerjs/engine-formula"

/**
 * No cell takes anything from a rule that colours cells. The grid counts the places of a rule from the sheet's corner,
 * and takes them for the cells there: a formula that the rule reads would seem to run in a circle, and never be computed.
 */
export function keepRulesApart(): void {
  const { prototype } = FormulaDependencyTreeVirtual
  const findPlace = Reflect.get(prototype, "toRTreeItem")
  prototype.toRTreeItem = function toRTreeItem() {
    return this.type === FormulaDependencyTreeType.OTHER_FORMULA ? [] : findPlace.call(this)
  }
}
