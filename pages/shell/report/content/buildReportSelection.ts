/*
 * Describes a picked element by role, name, selector, text and place, with the landmark around it
 * as its region. Texts are cut to the limits of a report, and optional facts that are missing or
 * empty are left out instead of being sent empty.
 */
import { INTERNAL_REPORT_LIMITS, type ReportSelection } from "#shared/service/internalReport.ts"
import { buildSelector } from "./buildSelector.ts"
import { readAccessibleName, readText } from "./readNames.ts"
import { readRole } from "./readRole.ts"

const { name, excerpt } = INTERNAL_REPORT_LIMITS
const landmarks = 'dialog, [role="dialog"], main, nav, aside, header, footer'

/** What a report says of the element that somebody has picked. */
export function buildReportSelection(element: Element): ReportSelection {
  const role = readRole(element)?.slice(0, name)
  const accessibleName = readAccessibleName(element, role)
  const testId = element.getAttribute("data-testid")?.slice(0, name)
  // The search begins at the element itself, so a picked dialog or nav is its own region.
  const landmark = element.closest(landmarks)
  const region = landmark && readRole(landmark)?.slice(0, name)
  // The four numbers are taken out one by one because a DOMRect keeps them as getters on its
  // prototype, which a spread wouldn't copy.
  const { height, width, x, y } = element.getBoundingClientRect()
  return {
    element: {
      ...(accessibleName && { accessibleName }),
      ...(role && { role }),
      selector: buildSelector(element),
      tag: element.localName.slice(0, name),
      ...(testId && { testId }),
      textExcerpt: readText(element, excerpt)
    },
    rect: { height, width, x, y },
    ...(region && { region })
  }
}
