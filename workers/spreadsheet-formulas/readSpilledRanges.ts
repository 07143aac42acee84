/*
 * Wraps the two factories that make formula nodes, so that a node whose token ends in "#" gets
 * another execute. That one runs the node's own first, then replaces a single-cell result with the
 * range which the formula there fills. Nodes without the sign stay as they were.
 */
import type { IRange } from "@univerjs/core"
import {
  BaseReferenceObject,
  RangeReferenceObject,
  ReferenceNodeFactory,
  SuffixNodeFactory
} from "@univerjs/engine-formula"

type FormulaNode = NonNullable<ReturnType<SuffixNodeFactory["checkAndCreateNodeType"]>>

/**
 * A2# stands for all cells that the formula in A2 fills. The grid knows the sign, and computes with A2 alone, or with an
 * error.
 */
export function readSpilledRanges(): void {
  const { prototype: references } = ReferenceNodeFactory
  const createReference = Reflect.get(references, "checkAndCreateNodeType")
  references.checkAndCreateNodeType = function createWithSign(formula) {
    const node = createReference.call(this, formula)
    if (node) readSign(node)
    return node
  }
  // Within a function, the sign is a step of its own.
  const { prototype: suffixes } = SuffixNodeFactory
  const createSuffix = Reflect.get(suffixes, "checkAndCreateNodeType")
  suffixes.checkAndCreateNodeType = function createWithSign(formula) {
    const node = createSuffix.call(this, formula)
    if (node) readSign(node)
    return node
  }
}

function readSign(node: Omit<FormulaNode, "nodeType">): void {
  if (!node.getToken().endsWith("#")) return
  const execute = node.execute.bind(node)
  node.execute = (...settings) => {
    execute(...settings)
    // A suffix node keeps its operand as first child. A node without children holds the cell
    // itself. The value is there only once the node's own execute has run.
    const cell = (node.getChildren()[0] ?? node).getValue()
    if (cell instanceof BaseReferenceObject && cell.isCell()) node.setValue(findFilledCells(cell))
  }
}

function findFilledCells(cell: BaseReferenceObject): BaseReferenceObject {
  const { startRow, startColumn } = cell.getRangePosition()
  // The range from the running calculation goes before the one known earlier, which may be
  // outdated. If neither exists, the cell stands for itself.
  const range =
    cell.getCurrentRuntimeActiveArrayFormulaRange()?.[startRow]?.[startColumn] ??
    cell.getCurrentActiveArrayFormulaRange()?.[startRow]?.[startColumn]
  const filled = range && cell.unionBy(new LastCell(range))
  return filled instanceof BaseReferenceObject ? filled : cell
}

/**
 * The far corner of a filled range: if A2 fills A2:C5, this is C5, and its union with A2 spans the
 * whole.
 */
class LastCell extends RangeReferenceObject {
  constructor({ endRow, endColumn }: IRange) {
    super({ startRow: endRow, startColumn: endColumn, endRow, endColumn })
  }

  override isCell(): boolean {
    return true
  }
}
