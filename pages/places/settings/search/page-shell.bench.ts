/*
 * Measures how long one search over 500 settings takes when both words of the query hold a typing
 * error. The entries are made anew for each measurement and handed over unindexed, so the time
 * covers reading their texts as well as scoring them.
 */
import { type Bench, timed } from "#scripts/measure.ts"
import { searchSettings, type SettingsSearchEntry } from "./searchSettings.ts"

const words = "theme text size language shortcut keyboard window folder access model privacy".split(
  " "
)
/**
 * Wraps around after the eleven words: index 16 gives the word at 5, "keyboard".
 */
const word = (index: number): string => words[index % words.length] ?? ""

/** As when the dialog has just opened: nothing of them is indexed yet. */
const manySettings = (): SettingsSearchEntry[] =>
  Array.from({ length: 500 }, (_, index) => ({
    id: String(index),
    title: `${word(index)} ${word(index * 3 + 1)} ${index}`,
    description: `Changes the ${word(index * 5)} of every ${word(index * 7 + 2)} that is open.`,
    keywords: [word(index + 4), word(index + 6), "preference"],
    breadcrumb: ["Application", word(index * 2)],
    menu: "application",
    section: word(index * 2)
  }))

export default [
  {
    name: "search 500 settings by two misspelt words",
    unit: "ms",
    limit: 8,
    measure: () => {
      // Built outside the timed call, so making the objects does not count. They must be new ones,
      // because searchSettings keeps its index by entry object and would find old ones ready.
      const settings = manySettings()
      return timed(() => searchSettings(settings, "keybaord preferense"))
    }
  }
] satisfies Bench[]
