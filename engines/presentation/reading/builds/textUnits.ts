import { createFinder } from "../../../office-files/index.ts"
import { flattenSourceShapeTree } from "../shapes/flattenSourceShapeTree.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import type { TextBody } from "../text/TextBody.ts"
import type { BuildIteration, BuildTarget } from "./SlideBuild.ts"

/** How many letters or words of a target come one by one. White space doesn't count. */
export function textUnits(
  shapes: readonly ShapeNode[],
  target: BuildTarget,
  unit: BuildIteration["by"]
): number {
  const shape = findShape(shapes, target.nodeId)
  if (shape?.kind !== "shape" || !shape.textBody) return 0
  const unitsBefore = countUnitsBefore(shape.textBody)[unit]
  const last = unitsBefore.length - 1
  const [start, end] =
    target.kind === "paragraphs"
      ? [Math.min(target.start, last), Math.min(target.end + 1, last)]
      : [0, last]
  return unitsBefore[end]! - unitsBefore[start]!
}

function findShape(shapes: readonly ShapeNode[], nodeId: string): ShapeNode | undefined {
  let all = flattened.get(shapes)
  if (!all) flattened.set(shapes, (all = flattenSourceShapeTree(shapes)))
  return findByNodeId(all, nodeId)
}

// Thousands of builds may ask for the same long text.
const flattened = new WeakMap<readonly ShapeNode[], readonly ShapeNode[]>()
const findByNodeId = createFinder<ShapeNode>(({ nodeId }) => nodeId ?? "")
const counted = new WeakMap<TextBody, UnitsBefore>()

/** For each paragraph the units of all those before it; the last entry counts the whole text. */
type UnitsBefore = Readonly<Record<BuildIteration["by"], readonly number[]>>

function countUnitsBefore(textBody: TextBody): UnitsBefore {
  const known = counted.get(textBody)
  if (known) return known
  const letter = [0]
  const word = [0]
  for (const { runs } of textBody.paragraphs) {
    const words =
      runs
        .map(({ text }) => text)
        .join("")
        .match(/\S+/gu) ?? []
    const letters = words.reduce((sum, characters) => sum + codePointCount(characters), 0)
    letter.push(letter.at(-1)! + letters)
    word.push(word.at(-1)! + words.length)
  }
  const unitsBefore = { letter, word }
  counted.set(textBody, unitsBefore)
  return unitsBefore
}

function codePointCount(text: string): number {
  return text.length - (text.match(/[\uD800-\uDBFF][\uDC00-\uDFFF]/g)?.length ?? 0)
}
