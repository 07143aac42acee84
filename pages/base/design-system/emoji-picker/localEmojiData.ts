/*
 * Loads the emojis of one language from the emojibase data sets and brings them into the shape
 * that frimousse reads. A locale is cut down to a language that has a loader, its data set and
 * messages are imported together, converted, and then filtered by what this machine can draw. The
 * promise of the result is cached by language, so conversion and filtering run once for each
 * language, unless loading fails.
 */
import type { EmojiData } from "frimousse"
import { filterSupportedEmojis } from "./filterSupportedEmojis.ts"

/** As the data sets have it. */
interface DatasetEmoji {
  readonly emoji: string
  readonly label: string
  /** Parts of emojis are in none. */
  readonly group?: number
  readonly subgroup?: number
  readonly version: number
  readonly tags?: readonly string[]
  /** One for each tone, from light to dark; those of several people have more. */
  readonly skins?: readonly { readonly emoji: string; readonly tone: number | readonly number[] }[]
}

interface DatasetMessage {
  readonly key: string
  readonly message: string
  readonly order: number
}

interface DatasetMessages {
  readonly groups: readonly Omit<DatasetMessage, "key">[]
  readonly subgroups: readonly DatasetMessage[]
  readonly skinTones: readonly Omit<DatasetMessage, "order">[]
}

type Dataset = readonly [{ readonly default: unknown }, { readonly default: unknown }]

/** Each language is loaded when somebody asks for it. */
const LOCAL_EMOJI_DATASETS: Readonly<Record<string, () => Promise<Dataset>>> = {
  ar: loadArabicDataset,
  de: () =>
    Promise.all([import("emojibase-data/de/data.json"), import("emojibase-data/de/messages.json")]),
  en: () =>
    Promise.all([import("emojibase-data/en/data.json"), import("emojibase-data/en/messages.json")]),
  es: () =>
    Promise.all([import("emojibase-data/es/data.json"), import("emojibase-data/es/messages.json")]),
  fr: () =>
    Promise.all([import("emojibase-data/fr/data.json"), import("emojibase-data/fr/messages.json")]),
  it: () =>
    Promise.all([import("emojibase-data/it/data.json"), import("emojibase-data/it/messages.json")]),
  ko: () =>
    Promise.all([import("emojibase-data/ko/data.json"), import("emojibase-data/ko/messages.json")]),
  nl: () =>
    Promise.all([import("emojibase-data/nl/data.json"), import("emojibase-data/nl/messages.json")]),
  pl: () =>
    Promise.all([import("emojibase-data/pl/data.json"), import("emojibase-data/pl/messages.json")]),
  pt: () =>
    Promise.all([import("emojibase-data/pt/data.json"), import("emojibase-data/pt/messages.json")]),
  uk: () =>
    Promise.all([import("emojibase-data/uk/data.json"), import("emojibase-data/uk/messages.json")])
}

/** The data sets have no Arabic, so it lends its names to the English ones. */
async function loadArabicDataset(): Promise<Dataset> {
  const [emojis, messages, { default: arabic }] = await Promise.all([
    import("emojibase-data/en/data.json"),
    import("emojibase-data/en/messages.json"),
    import("./arabicEmojis.json")
  ])
  // Keyed by the emoji itself. Each value is a name followed by its search words, with bars
  // between them.
  const names: Readonly<Record<string, string>> = arabic.names
  const renamed = emojis.default.map((emoji) => {
    // "a|b|c" gives the label "a" and the tags "b" and "c". An emoji that is not in the list keeps
    // its English label but loses its English tags, for the empty rest replaces them.
    const [label = emoji.label, ...tags] = names[emoji.emoji]?.split("|") ?? []
    return Object.assign({}, emoji, { label, tags })
  })
  // The merge is shallow: a key such as groups in the Arabic messages replaces the whole English
  // list, so it has to be complete.
  return [{ default: renamed }, { default: { ...messages.default, ...arabic.messages } }]
}

/**
 * Asks for own keys only, so that a subtag such as "constructor" does not find something inherited
 * from Object.
 */
const isLocalEmojiLocale = (language: string): boolean =>
  Object.hasOwn(LOCAL_EMOJI_DATASETS, language)

/** By language. What it holds stays for as long as the page. */
const bundledEmojiDataCache = new Map<string, Promise<EmojiData>>()

/** The emojis that this machine can draw, with their names in the language of the locale or in English. */
export function resolveBundledEmojiData(locale: string): Promise<EmojiData> {
  // Only the part before the first hyphen counts: "pt-BR" loads "pt", while "ja-JP" has no loader
  // for "ja" and falls back to "en".
  const [subtag = ""] = locale.toLowerCase().split("-")
  const language = isLocalEmojiLocale(subtag) ? subtag : "en"
  const known = bundledEmojiDataCache.get(language)
  if (known) return known
  const loading = loadEmojiData(language)
  // The promise is stored before it settles, so callers that come while it loads share one import.
  bundledEmojiDataCache.set(language, loading)
  // A failed load leaves the cache, so the next call tries again. Callers still see the failure,
  // because they hold the promise itself and not the one that this catch returns.
  loading.catch(() => bundledEmojiDataCache.delete(language))
  return loading
}

async function loadEmojiData(language: string): Promise<EmojiData> {
  // The language must be a key of the loaders, which the caller has made sure of; any other would
  // throw here.
  const [emojis, messages] = await LOCAL_EMOJI_DATASETS[language]!()
  const data = toEmojiData(
    language,
    emojis.default as readonly DatasetEmoji[],
    messages.default as DatasetMessages
  )
  return { ...data, emojis: filterSupportedEmojis(data.emojis) }
}

/** In the order of the data sets. */
const tones = ["light", "medium-light", "medium", "medium-dark", "dark"] as const

function toEmojiData(
  language: string,
  emojis: readonly DatasetEmoji[],
  { groups, subgroups, skinTones }: DatasetMessages
): EmojiData {
  // Flags are recognised by the order number of their subgroup, which is what the emojis carry.
  // The filter for supported emojis needs the mark to drop flags where the font has none.
  const countryFlags = subgroups.find(({ key }) => key === "country-flag")?.order
  return {
    locale: language,
    categories: groups.map(({ order, message }) => ({ index: order, label: capitalize(message) })),
    skinTones: byTone((tone) => skinTones.find(({ key }) => key === tone)?.message ?? tone),
    emojis: emojis.flatMap(({ emoji, label, group, subgroup, version, tags = [], skins = [] }) => {
      if (group === undefined) return []
      // Skins whose tone is a list mix the tones of several people and have no place among the
      // five. Only when exactly five single tones are left does the emoji get skins at all.
      const toned = skins.filter(({ tone }) => typeof tone === "number")
      return {
        emoji,
        label: capitalize(label),
        category: group,
        version,
        tags: [...tags],
        ...(subgroup === countryFlags && { countryFlag: true as const }),
        ...(toned.length === tones.length && {
          skins: byTone((_, index) => toned.find(({ tone }) => tone === index + 1)?.emoji ?? emoji)
        })
      }
    })
  }
}

/**
 * Builds a record with one entry for each tone. The index counts from 0 and the tones of the data
 * sets from 1, so "medium", at index 2, reads the skin with tone 3.
 */
const byTone = (read: (tone: string, index: number) => string): EmojiData["skinTones"] =>
  Object.fromEntries(
    tones.map((tone, index) => [tone, read(tone, index)])
  ) as EmojiData["skinTones"]

/**
 * Only the first character changes, and an empty text stays empty.
 */
const capitalize = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1)
