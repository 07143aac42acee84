/*
 * Builds the patterns of one language with which a sentence is searched for a country, a topic, a
 * deadline and words to cut off. Country names, months and weekdays come from Intl, the other
 * words from comma-separated lists in the translated texts. Each word goes through toPattern
 * before listed or wholeWord puts it into an expression. No expression has the "g" flag, so they
 * can be shared between calls without remembering a position.
 */
import { type useTranslations, withoutIsolation } from "../../../base/i18n/index.ts"
import type { LeadWords } from "./leadNameFor.ts"

/** Their words stand in the texts. The first one that a sentence has counts. */
const TOPIC_EMOJIS = {
  festival: "🎪",
  race: "🏁",
  wedding: "💍",
  party: "🎉",
  trip: "🧳",
  conference: "🎤",
  website: "🌐",
  app: "📱",
  launch: "🚀",
  hiring: "🤝",
  campaign: "📣",
  sales: "📈",
  budget: "🧾",
  office: "🏢",
  house: "🏡",
  move: "📦",
  research: "🔬",
  course: "🎓",
  book: "📚",
  film: "🎬",
  music: "🎵",
  menu: "🍽️",
  market: "🛒",
  contract: "📜",
  security: "🔒",
  health: "🩺"
} as const

/** By ISO 3166. */
const COUNTRY_CODES =
  "AD AE AF AG AL AM AO AR AT AU AZ BA BB BD BE BF BG BH BI BJ BN BO BR BS BT BW BY BZ CA CF CG CH CI CL CM CN CO " +
  "CR CU CV CY CZ DE DJ DK DM DO DZ EC EE EG ER ES ET FI FJ FR GA GB GD GE GH GL GM GN GQ GR GT GW GY HN HR HT HU " +
  "ID IE IL IN IQ IR IS IT JM JO JP KE KG KH KI KM KN KP KR KW KZ LA LB LC LI LK LR LS LT LU LV LY MA MC MD ME MG " +
  "MH MK ML MM MN MR MT MU MV MW MX MY MZ NA NE NG NI NL NO NP NR NZ OM PA PE PG PH PK PL PT PW PY QA RO RS RU RW " +
  "SA SB SC SD SE SG SI SK SL SM SN SO SR SS ST SV SY SZ TD TG TH TJ TL TM TN TO TR TT TV TW TZ UA UG US UY UZ VA " +
  "VC VE VN VU WS YE ZA ZM ZW"

/**
 * The search for a name takes the first row that matches, so the order of the rows decides, not
 * the order in the sentence. Countries are tried from the longest name down, topics as they stand
 * in TOPIC_EMOJIS: a sentence with words for both festival and launch is about a festival.
 */
export function createLeadWords(
  locale: string,
  t: ReturnType<typeof useTranslations<"Bots.new_project">>
): LeadWords {
  const names = new Intl.DisplayNames(locale, { type: "region", style: "short" })
  // Used for both ends of a name. One replace cuts one word, which is why capWords repeats it
  // until nothing changes.
  const edges = listed(t("words.edges"))
  return {
    // "Guinea" stands in other names, too.
    COUNTRIES: COUNTRY_CODES.split(" ")
      .map((code) => ({ name: names.of(code)!, emoji: flagOf(code) }))
      .toSorted((one, other) => other.name.length - one.name.length)
      .map(({ name, emoji }) => ({ name, emoji, pattern: wholeWord(toPattern(name)) })),
    TOPICS: Object.entries(TOPIC_EMOJIS).map(([topic, emoji]) => {
      // A new topic needs its name and its words in the texts of each language.
      const key = `topics.${topic as keyof typeof TOPIC_EMOJIS}` as const
      return { name: t(`${key}.name`), emoji, pattern: wholeWord(listed(t(`${key}.words`))) }
    }),
    LEADING_VERB: new RegExp(`^${listed(t("words.leading_verbs"))}\\s+`, "iu"),
    ARTICLE: new RegExp(`^${listed(t("words.articles"))}${GAP}`, "iu"),
    EDGE_WORDS: new RegExp(`^${edges}(?:${GAP}|$)|(?:^|\\s+)${edges}$`, "iu"),
    DEADLINE: deadlinePattern(locale, [
      listed(t("words.deadlines")),
      listed(t("words.deadline_near")),
      t("words.deadline_spans")
    ]),
    defaultName: t("default_name"),
    projectWord: t("project_word"),
    ofCountry: (country, topic) => withoutIsolation(t("of_country", { country, topic }))
  }
}

/** Behind a word. "L’été" has none. */
const GAP = String.raw`(?:(?<=['’])|\s+)`

/**
 * "by, before" becomes "(?:by|before)". The group keeps the alternatives together when more is put
 * around them.
 */
const listed = (words: string): string => `(?:${words.split(",").map(toPattern).join("|")})`

/**
 * Escaping has to come first, or it would also escape the "\s+" and the brackets that the later
 * steps put in. "Papua New Guinea" then matches with any run of spaces, and a straight apostrophe
 * also finds a curly one.
 */
const toPattern = (word: string): string =>
  word
    .trim()
    .replaceAll(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`)
    .replaceAll(/\s+/g, String.raw`\s+`)
    .replaceAll(/['’]/g, "['’]")

/**
 * "\b" doesn't count accented letters as part of a word, so the edges are checked for letters and
 * digits of any script. Alternatives must come in a group, or each edge would hold for one of them
 * only.
 */
const wholeWord = (pattern: string): RegExp =>
  new RegExp(`(?<![\\p{L}\\p{N}])${pattern}(?![\\p{L}\\p{N}])`, "iu")

/**
 * Takes two capital letters. "N" is 13 places after "A" and gives 0x1f1f3, "O" gives 0x1f1f4, and
 * the pair is shown as the flag of Norway.
 */
const flagOf = (code: string): string =>
  String.fromCodePoint(...Array.from(code, (letter) => 0x1f1e6 + letter.charCodeAt(0) - 65))

/** "By the end of June", "before 14 August", "until next week". */
function deadlinePattern(
  locale: string,
  [before, near, spans]: readonly [before: string, near: string, spans: string]
): RegExp {
  const month = new Intl.DateTimeFormat(locale, { month: "long", timeZone: "UTC" })
  const weekday = new Intl.DateTimeFormat(locale, { weekday: "long", timeZone: "UTC" })
  // 1 January 2024 was a Monday, so its first seven days give each weekday once. The dates are
  // made in UTC and have to be formatted in UTC.
  const named = [
    ...Array.from({ length: 12 }, (_, place) => month.format(Date.UTC(2024, place, 1))),
    ...Array.from({ length: 7 }, (_, place) => weekday.format(Date.UTC(2024, 0, place + 1))),
    ...spans.split(",")
  ]
  const day = String.raw`\d{1,2}(?:st|nd|rd|th|\.)?`
  // "14 de agosto"
  const dayBefore = String.raw`(?:${day}\s+(?:\p{L}{1,3}\s+)?)?`
  const when = `(?:${named.map(toPattern).join("|")})`
  // In "by 14 August 2025" the optional day behind the month could take the "20" of the year. The
  // closing edge of wholeWord refuses to stop before another digit, so the match steps back and
  // reads 2025 as a year.
  return wholeWord(
    `${before}\\s+(?:${near}\\s+)?${dayBefore}${when}(?:\\s+${day})?(?:,?\\s+\\d{4})?`
  )
}
