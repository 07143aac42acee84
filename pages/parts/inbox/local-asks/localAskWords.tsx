/*
 * Supplies the wording for asks, their options and their outcomes. One hook returns plain strings
 * for lists, the other texts for cards, where a title may hold markup; the first takes its option
 * labels from the second, so both name an answer alike. The function for titles is no hook and
 * gets its words passed in, so it also runs outside of React.
 */
import { useMemo, type ReactNode } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { PermissionOption, PermissionRequest } from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DesktopQuestion,
  questionKeyOf,
  readDesktopCall,
  type DesktopCall
} from "../../desktop-calls/index.ts"

type Effect = PermissionRequest["effect"]
type GrantScope = NonNullable<PermissionOption["grantScopes"]>[number]

/** What asks and their answers are called. */
export interface LocalAskWords {
  /** Of a session without a title. */
  readonly untitled: string
  readonly request: string
  readonly runCommand: (command: string) => string
  readonly useTool: (name: string) => string
  readonly useDesktop: (call: DesktopCall) => string
  readonly formatPermissionOption: (option: PermissionOption) => string
  readonly cancelTurn: string
  readonly answered: string
  readonly declined: string
  readonly expired: string
  readonly cancelled: string
}

export function useLocalAskWords(): LocalAskWords {
  const t = useTranslations("Code")
  const { optionLabel } = usePermissionTexts()
  // Keeps its identity until the translations change, so it can be a dependency of other memos and
  // effects.
  return useMemo(
    () => ({
      untitled: t("session.untitled"),
      request: t("inbox.local.request"),
      runCommand: (command) => t("inbox.local.run_command", { command }),
      useTool: (name) => t("inbox.local.use_tool", { name }),
      useDesktop(call) {
        const { site, words } = call
        const quote = (text: string) => () => t("desktop_call.quoted", { words: text })
        // Markup yields a string where rich text would yield React nodes. Each tag in the message
        // is replaced by the quoted words of the call, whatever stands between the tags.
        const asked = t.markup(`desktop_call.questions.${questionKeyOf(call)}`, {
          name: quote(words.name),
          text: quote(words.text)
        })
        return site === null ? asked : `${site}: ${asked}`
      },
      formatPermissionOption: optionLabel,
      cancelTurn: t("session.thread.permission.cancel_turn"),
      answered: t("inbox.local.answered"),
      declined: t("inbox.local.declined"),
      expired: t("inbox.local.expired"),
      cancelled: t("inbox.local.cancelled")
    }),
    [optionLabel, t]
  )
}

/** In a word or two what an agent wants to do. */
export function approvalTitle(
  effect: Effect,
  words: Pick<LocalAskWords, "runCommand" | "useTool" | "useDesktop">
): string {
  // The most telling form wins: first a desktop call, then the command of a shell, then the
  // summary. A summary that merely repeats the tool's name is put into a phrase, so "Clean" for
  // the tool "Clean" becomes "Use Clean" in English.
  const call = readDesktopCall(effect)
  if (call) return words.useDesktop(call)
  const command = effect.kind === "shell" ? effect.detail?.["command"] : undefined
  if (typeof command === "string") return words.runCommand(showHiddenCharacters(command))
  const summary = showHiddenCharacters(effect.display.summary)
  return effect.display.summary === effect.toolName ? words.useTool(summary) : summary
}

export interface PermissionTexts {
  /** The same for the head of a card, which shows a command by itself. */
  readonly toolTitle: (pending: Pick<PermissionRequest, "effect">) => ReactNode
  readonly optionLabel: (option: PermissionOption) => string
  /** What an answer would allow from then on. Null where nothing is known of it. */
  readonly grantScopeText: (scope: GrantScope) => string | null
}

/** How an agent's wish and the answers to it are written on cards. */
export function usePermissionTexts(): PermissionTexts {
  const t = useTranslations("Code.session.thread.permission")
  return useMemo(
    () => ({
      // Compares the raw summary with the name of the tool, since the shown one may differ from it
      // once hidden characters are made visible.
      toolTitle({ effect }) {
        const call = readDesktopCall(effect)
        if (call) return <DesktopQuestion call={call} />
        const { toolName, display } = effect
        const summary = showHiddenCharacters(display.summary)
        if (display.summary !== toolName) return summary
        return t.rich("use_tool", { name: () => <code className="font-mono">{summary}</code> })
      },
      // A kind without a translation falls back to the label that came with the option.
      optionLabel: ({ kind, label }) =>
        isKnownOption(kind) ? t(kind) : showHiddenCharacters(label),
      // Two kinds say enough without a subject. The others need one and give null if it is missing
      // or empty; a kind unknown here shows the bare subject.
      grantScopeText({ kind, subject: granted }) {
        if (kind === "exact_command" || kind === "workspace_edits") return t(`grant_scope.${kind}`)
        if (!granted) return null
        const subject = showHiddenCharacters(granted)
        return isScopeWithSubject(kind) ? t(`grant_scope.${kind}`, { subject }) : subject
      }
    }),
    [t]
  )
}

/**
 * Each key is also the name of a message, so a new one needs its translation. Looking up own keys
 * only keeps a kind such as "toString" from passing as known.
 */
const knownOptions = {
  allow_once: true,
  allow_session: true,
  allow_persistent: true,
  deny: true,
  cancel_turn: true
} as const
const isKnownOption = (kind: string): kind is keyof typeof knownOptions =>
  Object.hasOwn(knownOptions, kind)

/**
 * Each of these needs a message under grant_scope that takes the subject.
 */
const scopesWithSubject = {
  permission: true,
  reads_under: true,
  paths_under: true,
  exact_call: true,
  command_prefix: true,
  tool: true
} as const
const isScopeWithSubject = (kind: string): kind is keyof typeof scopesWithSubject =>
  Object.hasOwn(scopesWithSubject, kind)
