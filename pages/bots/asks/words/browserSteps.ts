/*
 * Turns what a bot's browser is about to do into a typed step, and that step into a translated
 * question. `approvalComputerOf` checks the loose words of an approval against fixed lists and
 * lets `browserInputOf` build the step, whose `kind` then decides the sentence in
 * `browserInputWords`. The step keeps its names raw; they pass through `plain` only on their way
 * into a text. The texts for a browser that waits for its user follow the same rule.
 */
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import type { AskField } from "./toolArguments.ts"
import type { AskTexts } from "./useAskTexts.ts"

export type Approval = InboxItemOf<"approval">

const BROWSER_VERBS = ["click", "press", "type", "fill", "select", "open"] as const
const BROWSER_HARD_STOPS = ["send", "pay", "delete", "publish"] as const
export type BrowserHardStop = (typeof BROWSER_HARD_STOPS)[number]

/** What a bot would do with a page. */
export type BrowserInput =
  | { readonly kind: "click"; readonly element: string }
  | { readonly kind: "press"; readonly key: string; readonly field: string | null }
  | { readonly kind: "type" | "fill"; readonly field: string }
  | { readonly kind: "select"; readonly field: string; readonly option: string | null }
  | { readonly kind: "open"; readonly host: string }

export interface ApprovalComputer {
  readonly site: string
  readonly input: BrowserInput
  readonly fields: readonly AskField[]
  /**
   * Null both where no stop was given and where its word isn't in `BROWSER_HARD_STOPS`.
   */
  readonly hardStop: BrowserHardStop | null
}

/** Null for what happens in no browser. */
export function approvalComputerOf({
  computer
}: Pick<Approval, "computer">): ApprovalComputer | null {
  // An empty site or action counts as missing, just like null. The other parts may be absent, and
  // fall back to null or an empty list.
  if (!computer?.site || !computer.action) return null
  const { site, verb, action, target, fields, hardStop } = computer
  // The option is the first field's value whatever the verb is, though only "select" carries it
  // on. That field stays in `fields` too.
  return {
    site,
    input: browserInputOf({
      verb: oneOf(BROWSER_VERBS, verb),
      action,
      target: target ?? null,
      option: fields?.[0]?.value ?? null
    }),
    fields: fields ?? [],
    hardStop: oneOf(BROWSER_HARD_STOPS, hardStop)
  }
}

/**
 * Takes any value and hands back the list's own entry, so a word outside the list becomes null
 * instead of slipping through under a narrower type.
 */
const oneOf = <Word extends string>(words: readonly Word[], word: unknown): Word | null =>
  words.find((known) => known === word) ?? null

interface BrowserStep {
  readonly verb: (typeof BROWSER_VERBS)[number] | null
  readonly action: string
  readonly target: string | null
  readonly option: string | null
}

/** "Press Enter", "hit the Tab key" */
const PRESS_PHRASE = /^(?:press|hit)\s+(?:the\s+)?(?<key>\S+)(?:\s+key)?$/i

export function browserInputOf({ verb, action, target, option }: BrowserStep): BrowserInput {
  // "Press Enter" gives "Enter" and "hit the Tab key" gives "Tab". "Press Enter twice" gives
  // nothing, as only "key" may follow the name.
  const pressed = PRESS_PHRASE.exec(action)?.groups?.["key"]
  switch (verb) {
    case "click":
      return { kind: verb, element: action }
    case "press":
      // An action that isn't such a phrase is taken whole as the key, so a bare "Enter" works as
      // well.
      return { kind: verb, key: pressed ?? action, field: target }
    case "type":
    case "fill":
      return { kind: verb, field: action }
    case "select":
      return { kind: verb, field: action, option }
    case "open":
      return { kind: verb, host: action }
    default:
      // Without a known verb the phrase alone decides: "Press Enter" becomes a key press, "Submit
      // order" a click on "Submit order". The target is dropped here.
      return pressed === undefined
        ? { kind: "click", element: action }
        : { kind: "press", key: pressed, field: null }
  }
}

/** The step as a question. */
export function browserInputWords(input: BrowserInput, ofSite: string, t: AskTexts): string {
  const site = plain(ofSite)
  switch (input.kind) {
    case "click":
      return t("browser.click", { element: plain(input.element), site })
    case "press": {
      const key = plain(input.key)
      return input.field === null
        ? t("browser.press", { key, site })
        : t("browser.press_in", { key, site, field: plain(input.field) })
    }
    case "type":
    case "fill":
      return t("browser.fill", { field: plain(input.field), site })
    case "select":
      // Without an option there is nothing to name as selected, so the step reads like filling in
      // the field.
      return input.option === null
        ? t("browser.fill", { field: plain(input.field), site })
        : t("browser.select", { field: plain(input.field), option: plain(input.option), site })
    default:
      return t("browser.open", { host: plain(input.host) })
  }
}

/** What somebody else has named, so that nothing in it stays unseen. */
export const plain = (name: string): string => showHiddenCharacters(name, "line")

/** The site that a leave would hold for. */
export const browserGrantSiteOf = ({ server, tool }: Pick<Approval, "server" | "tool">) =>
  server === "browser" && tool ? tool : null

type ComputerAsk = NonNullable<InboxItemOf<"question">["computerAsk"]>

export interface ComputerAskWords {
  readonly title: string
  /** What became of it. */
  readonly settled: string
  readonly returned: string
}

/** A bot's browser waits for its user. */
export function computerAskWords(
  { site: ofSite, reason }: ComputerAsk,
  t: AskTexts
): ComputerAskWords {
  const site = ofSite === null ? "none" : plain(ofSite)
  // The reason becomes part of a text's key, so one that isn't listed turns into "other".
  const title =
    reason === "sign_in" || reason === "captcha" || reason === "verify" ? reason : "other"
  // Both checks end with the same words: "verify" takes `title.verify`, but `settled.step` and
  // `returned.step`.
  const end = title === "captcha" || title === "verify" ? "step" : title
  return {
    title: t(`computer_ask.title.${title}`, { site }),
    settled: t(`computer_ask.settled.${end}`, { site }),
    returned: t(`computer_ask.returned.${end}`, { site })
  }
}
