import { expect, it } from "vitest"
import { continueNames } from "./continueNames.ts"

it.each([
  ["de-DE", "Januar Februar", "März April"],
  ["de-DE", "Jan.", "Feb. März"],
  ["de-DE", "Feb Mrz", "Apr Mai"],
  ["de-AT", "Jänner", "Februar März"],
  ["de-DE", "SAMSTAG", "SONNTAG MONTAG"],
  ["de-DE", "Monday", "Tuesday Wednesday"],
  ["fr-FR", "Juillet", "Août Septembre"],
  ["fr-FR", "janv", "févr mars"],
  ["ko-KR", "11월", "12월 1월"],
  ["ar-SA", "يناير", "فبراير مارس"],
  ["pl-PL", "stycznia", "lutego marca"],
  ["en-GB", "Apr May", "Jun Jul"],
  ["en-US", "Oct Jan", "Apr Jul"],
  ["en-US", "Wed Mon", "Sat Thu"]
])("goes on in %s after %s with %s", (locale, names, next) => {
  expect(continueNames(names.split(" "), 2, 1, locale)?.join(" ")).toBe(next)
})

it("leaves other words, and names in no order", () => {
  expect(continueNames(["Januar", "Summe"], 2, 1, "de-DE")).toBeNull()
  expect(continueNames(["Januar", "Februar", "Mai"], 2, 1, "de-DE")).toBeNull()
  expect(continueNames(["Mo", "Februar"], 2, 1, "de-DE")).toBeNull()
})
