/*
 * Finds the element that holds a slide's animations, looking first in the slide itself and then in
 * each "AlternateContent" in document order.
 */
import { getChild, getChildArray, hasChild, type XmlNode } from "../../../office-files/index.ts"
import { requiresOnlyUnderstood } from "./requiresOnlyUnderstood.ts"

/** The slide's "timing", which may stand in an "AlternateContent". */
export function findTiming(slide: XmlNode): XmlNode | undefined {
  const direct = getChild(slide, "timing")
  if (direct !== undefined) return direct
  for (const element of getChildArray(slide, "AlternateContent")) {
    const choice = getChildArray(element, "Choice").find(
      (candidate) => hasChild(candidate, "timing") && requiresOnlyUnderstood(candidate, element)
    )
    // The Fallback counts only when no Choice both holds a "timing" and can be understood.
    const timing = getChild(choice ?? getChild(element, "Fallback"), "timing")
    if (timing !== undefined) return timing
  }
  return undefined
}
