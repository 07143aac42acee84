/*
 * Checks the translations of the app against its English texts, then the checker itself. The first
 * two tests load the real catalogues: one compares each language with English, the other looks for
 * menus that share a letter. The rest give `checkTranslation` small made-up texts and compare its
 * whole answer.
 */
import { expect, it } from "vitest"
import { createLoadTranslations } from "#shared/i18n/createLoadTranslations.ts"
import { isLocale, LOCALES } from "#shared/i18n/locales.ts"
import { mergeMessages } from "#shared/i18n/messages.ts"
import app from "../pages/catalogues/en.ts"
import modules from "../pages/catalogues/modules.ts"
import { appTranslations } from "../pages/catalogues/translations.ts"
import { checkTranslation } from "./translationFaults.ts"

/**
 * The texts of modules have an English catalogue of their own. Without them here, their
 * translations would count as texts that English lacks.
 */
const english = mergeMessages(app, modules)
const loadMessages = createLoadTranslations(async () => english, appTranslations)

it("has nothing in any language that would go wrong, and all texts of those that people get", async () => {
  const reports = await Promise.all(
    Object.entries(appTranslations).map(
      async ([locale, load]) => [locale, checkTranslation(locale, english, await load())] as const
    )
  )
  // Printed before the expectation, so the numbers show when the test fails, too.
  console.table(
    Object.fromEntries(
      reports.map(([locale, { translated, missing, faults, unchanged }]) => [
        locale,
        {
          texts: translated,
          missing: missing.length,
          faults: faults.length,
          "as in English": unchanged.length
        }
      ])
    )
  )
  const faults = reports.flatMap(([locale, { missing, faults: found }]) => {
    // A missing text is a fault just in the languages that `isLocale` accepts; the others may be
    // incomplete, but what they do have must be right.
    const lacking = isLocale(locale) ? missing.map((key) => `${key}: missing`) : []
    return [...found, ...lacking].map((fault) => `${locale} ${fault}`)
  })
  expect(faults).toEqual([])
})

it("opens each menu by a letter of its own", async () => {
  const catalogues = await Promise.all(
    LOCALES.map(async (locale) => [locale, await loadMessages(locale)] as const)
  )
  // The letter is what follows the first `&`, in lower case: `파일(&F)` gives `f`. A label without
  // `&` gives undefined, so two of those count as a repeat and fail as well.
  const letters = catalogues.map(([locale, { menu }]) => [
    locale,
    Object.values(menu as Readonly<Record<string, { readonly label?: string }>>).flatMap(
      ({ label }) => (label ? [label.split("&")[1]?.charAt(0).toLowerCase()] : [])
    )
  ])
  // A set drops repeats and keeps the order, so both lists are equal just when no letter comes
  // twice.
  const different = letters.map(([locale, all]) => [locale, [...new Set(all)]])
  expect(letters).toEqual(different)
})

it.each([
  ["fr", "Hello", "Bonjour", []],
  ["fr", "{name} left", "l’{name}", []],
  ["fr", "{name} left", "l'{name}", ["write ’ in place of '"]],
  ["de", "Open {name}", "Öffnen", ["lacks {name}"]],
  ["ko", "&File", "파일(&F)", []],
  ["ko", "&File", "파일", ["write & before the letter that opens it"]],
  ["de", "Open <b>it</b>", "{it} öffnen", ["lacks <b>", "has alone {it}"]],
  [
    "pl",
    "{n, plural, one {# file} other {# files}}",
    "{n, plural, one {# plik} few {# pliki} other {# pliku}}",
    ["lacks the plural form “many” of {n}"]
  ],
  ["ko", "{n, plural, one {# file} other {# files}}", "파일 {n}개", []],
  [
    "de",
    "{kind, select, photo {Photo} other {File}}",
    "{kind, select, foto {Foto} other {Datei}}",
    ["lacks {kind} = photo", "has alone {kind} = foto"]
  ],
  ["de", "Open {name}", "{name öffnen", [expect.stringContaining("can't be read")]]
])("finds what is wrong in %s: %j as %j", (locale, source, text, faults) => {
  const report = checkTranslation(locale, { a: { b: source } }, { a: { b: text } })
  // The texts stand under `a.b`, so each fault begins with that key, which is cut off here.
  expect(report.faults.map((fault) => fault.slice("a.b: ".length))).toEqual(faults)
})

it("tells what is missing, what English lacks, and what was left as it is", () => {
  // `b` is reported as unchanged because it equals the English and has four letters in a row. `d`
  // counts among the translated ones although English lacks it.
  const report = checkTranslation("de", { a: "Again", b: "Stop", c: "OK" }, { b: "Stop", d: "Neu" })
  expect(report).toEqual({
    translated: 2,
    missing: ["a", "c"],
    faults: ["d: English has no such text"],
    unchanged: ["b"]
  })
})
