import type { BuildTarget, SlideBuild } from "#engines/presentation/index.ts"
import { presentationElementSelector } from "../../text/swapDraft.ts"

/** The shapes whose paragraphs have builds of their own. */
export const paragraphNodesOf = (builds: readonly SlideBuild[]): ReadonlySet<string> =>
  new Set(builds.flatMap(({ target }) => (target.kind === "paragraphs" ? [target.nodeId] : [])))

/** What a build moves on the drawn slide. */
export function resolveTargets(
  root: Element,
  target: BuildTarget,
  paragraphNodes: ReadonlySet<string>
): readonly SVGGraphicsElement[] {
  const shape = root.querySelector<SVGGraphicsElement>(presentationElementSelector(target.nodeId))
  if (!shape) return []
  if (target.kind === "shape") return [shape]
  const paragraphs = [...shape.querySelectorAll<SVGGraphicsElement>("[data-paragraph]")]
  if (target.kind === "paragraphs") {
    return paragraphs.filter(({ dataset }) => {
      const index = Number(dataset.paragraph)
      return index >= target.start && index <= target.end
    })
  }
  if (paragraphs.length > 0) return partsWithout(shape, paragraphs)
  return paragraphNodes.has(target.nodeId) ? [] : [shape]
}

/** The largest pieces of a shape in which none of the others stands. */
function partsWithout(element: Element, others: readonly Element[]): readonly SVGGraphicsElement[] {
  return [...element.children].flatMap((child) => {
    if (!(child instanceof SVGGraphicsElement) || others.includes(child)) return []
    return others.some((other) => child.contains(other)) ? partsWithout(child, others) : [child]
  })
}
