import type { EditableElement } from "../../office-files/index.ts"

/** Takes away the animations of drawings that a slide no longer has, and those that a click on one began. */
export function pruneTiming(root: EditableElement): void {
  const timings = timingsOf(root)
  if (timings.length === 0) return
  const ids = new Set(
    descendantsOf(root.child("cSld")!)
      .filter(({ local }) => local === "cNvPr")
      .map((element) => element.get("id"))
  )
  for (const timing of timings) {
    const lost = descendantsOf(timing).filter((element) => {
      const target = element.get("spid")
      // A part of a drawing goes by an id of another kind.
      return target !== undefined && element.local !== "subSp" && !ids.has(target)
    })
    removeTargets(timing, lost)
  }
}

/** Those of a slide's alternatives, too. */
export const timingsOf = (root: EditableElement): readonly EditableElement[] =>
  descendantsOf(root, (element) => element.local !== "cSld").filter(
    ({ local }) => local === "timing"
  )

/** Takes away what is done to them, and whatever has nothing to do then. */
export function removeTargets(timing: EditableElement, targets: readonly EditableElement[]): void {
  for (const target of targets) ownerOf(target)?.remove()
  removeEmptyLists(timing)
  if (timing.elements.length === 0) timing.remove()
}

export const descendantsOf = (
  element: EditableElement,
  isEntered: (element: EditableElement) => boolean = () => true
): readonly EditableElement[] =>
  element.elements.flatMap((child) =>
    isEntered(child) ? [child, ...descendantsOf(child, isEntered)] : [child]
  )

/** What a target belongs to: one thing that is done to it, or all that waits for it. */
const OWNERS: ReadonlySet<string> = new Set([
  "anim",
  "animClr",
  "animEffect",
  "animMotion",
  "animRot",
  "animScale",
  "audio",
  "cmd",
  "set",
  "video",
  "par",
  "seq",
  "excl"
])

function ownerOf(element: EditableElement): EditableElement | null {
  let owner: EditableElement | null = element
  while (owner && !OWNERS.has(owner.local)) {
    // Of builds each is a line of its own, which may have alternatives.
    if (owner.parent?.local === "bldLst") return owner
    owner = owner.parent
  }
  return owner
}

const LISTS: ReadonlySet<string> = new Set(["tnLst", "childTnLst", "subTnLst", "bldLst"])

/** From the inside out: a time node without anything to do goes, too. */
function removeEmptyLists(element: EditableElement): void {
  for (const child of element.elements) removeEmptyLists(child)
  if (!LISTS.has(element.local) || element.elements.length > 0) return
  if (element.local === "childTnLst") element.parent?.parent?.remove()
  else element.remove()
}
