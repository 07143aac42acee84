/*
 * Checks how lists of month names, weekday names and English ordinals go on, and which lists are
 * refused with null. The cases cover regional spellings, capitals, dots after short names, and
 * steps other than one.
 */
import { expect, it } from "vitest"
import { continueNames, continueOrdinals } from "./continueNames.ts"

// Steps wrap around the cycle: from Oct to Jan is 3 months, so Apr and Jul follow. From Wed to Mon
// is 5 days on, which leads to Sat and Thu.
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

// "Januar" and "Mai" are both months, but the steps of 1 and 3 differ. "Mo" and "Februar" share no
// cycle.
it("leaves other words, and names in no order", () => {
  expect(continueNames(["Januar", "Summe"], 2, 1, "de-DE")).toBeNull()
  expect(continueNames(["Januar", "Februar", "Mai"], 2, 1, "de-DE")).toBeNull()
  expect(continueNames(["Mo", "Februar"], 2, 1, "de-DE")).toBeNull()
})

it.each([
  [["1st"], "2nd 3rd 4th"],
  [["20th", "21st"], "22nd 23rd 24th"],
  [["10th", "9th"], "8th 7th 6th"]
])("counts on after %s", (texts, next) => {
  expect(continueOrdinals(texts, 3, 1)?.join(" ")).toBe(next)
})

// The ending must close a word, so "1stone" is no ordinal.
it("counts on only what is the same otherwise", () => {
  expect(continueOrdinals(["3rd quarter"], 1, 1)).toEqual(["4th quarter"])
  expect(continueOrdinals(["1st day", "2nd night"], 1, 1)).toBeNull()
  expect(continueOrdinals(["1stone"], 1, 1)).toBeNull()
})
