/*
 * Checks how a name is set apart in a greeting, how a moment reads on another zone's clock, and
 * which title is written into static markup. Static rendering takes the server snapshot of
 * useIsHydrated, which is false, so the titles follow the clock in the context and not the time of
 * the test machine.
 */
import { createElement } from "react"
import { renderToStaticMarkup } from "react-dom/server"
import { expect, it } from "vitest"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { getWallClockDate } from "./getWallClockDate.ts"
import { GreetingClockContext, type GreetingClock } from "./GreetingClockContext.ts"
import { isolateGreetingName } from "./isolateGreetingName.tsx"
import { useWorkLandingTitle } from "./useWorkLandingTitle.ts"

// A one-word name comes back as plain text, "Nora Lise" takes the "!" up to the next space with
// it, and a greeting without the name stays as it is.
it.each([
  ["Good morning, Nora!", "Nora", "Good morning, Nora!"],
  [
    "Good morning, Nora Lise! How are you?",
    "Nora Lise",
    'Good morning, <span><span dir="auto">Nora Lise</span>!</span> How are you?'
  ],
  ["Still up?", "Nora Lise", "Still up?"]
])("%s keeps the name %s apart", (greeting, name, markup) => {
  expect(renderToStaticMarkup(isolateGreetingName(greeting, name))).toBe(markup)
})

it("reads another zone's clock", () => {
  // Months count from 0: 15:00 UTC on 31 March is 00:00 on 1 April in Tokyo, nine hours ahead.
  const midnightInTokyo = Date.UTC(2026, 2, 31, 15)
  expect(getWallClockDate(midnightInTokyo, "Asia/Tokyo")).toEqual(new Date(2026, 3, 1))
})

const Title = ({ firstName }: { readonly firstName: string }) => useWorkLandingTitle(firstName)

/** As a page that does not run yet. */
const write = (clock: GreetingClock | null, firstName: string) =>
  renderToStaticMarkup(
    createElement(
      EnglishTexts,
      null,
      createElement(GreetingClockContext, { value: clock }, createElement(Title, { firstName }))
    )
  )

it("greets by the user's clock before the page runs, and without one by no time of day", () => {
  // 22:00 UTC is 07:00 in Tokyo, and hours from 5 to 11 are morning.
  const clock = { epochMs: Date.UTC(2026, 2, 31, 22), timeZone: "Asia/Tokyo" }
  expect(write(clock, "Nora")).toBe("Good morning, Nora")
  expect(write({ ...clock, timeZone: undefined }, "Nora")).toBe("Welcome back, Nora")
  expect(write(null, "")).toBe("Welcome back")
})
