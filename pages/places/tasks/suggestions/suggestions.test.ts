/*
 * Checks the path from a user's connectors to the filled-in form, and how times are spread among
 * people. The first test chooses templates and feeds the first of them into the selection; the
 * second resolves times for many people in one window.
 */
import { expect, it } from "vitest"
import type { TaskConnector } from "../TaskConnector.ts"
import { buildSuggestedTaskTemplateSelection } from "./buildSuggestedTaskTemplateSelection.ts"
import { resolveSeededTime } from "./resolveSuggestedTaskSchedule.ts"
import { getVisibleSuggestedTaskTemplates } from "./visibleTemplates.ts"

const aConnector = (id: string, change: Partial<TaskConnector> = {}): TaskConnector => ({
  id,
  displayName: id,
  iconUrl: null,
  dbName: id,
  templateRef: null,
  setupStatus: "ready",
  ...change
})

it("shows four, those for the user's connectors first", () => {
  const shown = getVisibleSuggestedTaskTemplates({
    connectors: [
      aConnector("a", { dbName: "github" }),
      aConnector("b", { dbName: "own", templateRef: "gitlab" }),
      aConnector("c", { dbName: "mail", setupStatus: "needs_setup" })
    ],
    seedKey: "nora"
  })
  // Connectors "a" and "b" both belong to "reviews", the second by its templateRef. "inbox" is
  // missing because "c" isn't ready, so three general templates fill the remaining places.
  expect(shown.map(({ id }) => id)).toEqual(["reviews", "trade_news", "menu", "lessons"])
  const selection = buildSuggestedTaskTemplateSelection(shown[0]!, "List them.", {
    prefix: "Use ",
    separator: " and ",
    suffix: ": "
  })
  const texts = selection.prompt.message.map(({ type, content }) =>
    type === "text" ? content : `[${content.selectedValue}]`
  )
  // The bars show where one run ends and the next begins.
  expect(texts.join("|")).toBe("Use |[a]| and |[b]|: List them.")
})

it("gives each person a time of their own within the hours, always the same", () => {
  const timeWindow = { startHour: 8, endHour: 10 }
  // Far more people than the nine slots, so that each slot is hit.
  const people = Array.from({ length: 200 }, (_, index) => `person ${index}`)
  const timeOf = (seedKey: string) => resolveSeededTime({ templateId: "menu", seedKey, timeWindow })
  const times = people.map(timeOf)
  expect(people.map(timeOf)).toEqual(times)
  // Each quarter of an hour, the first and the last included.
  expect(new Set(times).size).toBe(9)
  // Hours have two digits, so sorting as text is sorting by time.
  expect(times.toSorted().at(0)).toBe("08:00")
  expect(times.toSorted().at(-1)).toBe("10:00")
})
