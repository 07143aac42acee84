/*
 * Gathers the words of a thread in one object, so that plain functions can use them without
 * calling hooks. Texts without values are translated at once when the object is built; those with
 * values are functions. The hook builds it anew when the translations, the locale or the time zone
 * change, and its style carries the latter two to whatever formats times.
 */
import { useMemo } from "react"
import type { WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import { useLocale, useTimeZone, useTranslations } from "../../../base/i18n/index.ts"
import type { TimeStyle } from "../../../parts/schedules/index.ts"
import type { NotSentReason } from "../outbox/OutboxMessage.ts"

/**
 * Each name is also a key under "tools" in the messages. A tool added here needs its text there;
 * one that isn't listed gets null from tool().
 */
const workedTools = [
  "start_thread",
  "send_message",
  "read_session",
  "stop_session",
  "archive_sessions",
  "hire_kivet",
  "ask_user",
  "save_document",
  "read_document",
  "use_browser",
  "search_web",
  "unified_search",
  "bash",
  "file_read",
  "file_write",
  "file_edit"
] as const

/**
 * Each of these needs a title and a line under "failure.worded" in the messages.
 */
const wordedFailures = [
  "rate_limited",
  "quota_exceeded",
  "context_window_exceeded",
  "model_unavailable"
] as const

/** What goes to the bot for buttons that read otherwise. */
const wireChoices = new Map<string, "yes" | "no" | "changes">([
  ["allow", "yes"],
  ["always_allow", "yes"],
  ["allow_for_thread", "yes"],
  ["approve", "yes"],
  ["save", "yes"],
  ["deny", "no"],
  ["decline", "no"],
  ["discard", "no"],
  ["changes", "changes"]
])

/** With a title of its own and a line that says what follows. */
export interface FailureText {
  readonly title: string
  readonly line: string
}

/**
 * Taken from the function itself, so a text added there is part of the type without a second
 * declaration.
 */
export type ThreadCopy = ReturnType<typeof toThreadCopy>

/** What a thread says in the user's language. Functions without React take it last. */
export function useThreadCopy(): ThreadCopy {
  const t = useTranslations("Bots.thread")
  const locale = useLocale()
  const timeZone = useTimeZone()
  // The same object is returned while nothing has changed, so memos that depend on it hold.
  return useMemo(() => toThreadCopy(t, { locale, timeZone }), [t, locale, timeZone])
}

/**
 * Narrows a plain string to one of the listed names, which lets the message keys built from it be
 * checked by the compiler.
 */
const isOneOf = <Name extends string>(names: readonly Name[], name: string): name is Name =>
  names.some((known) => known === name)

export const toThreadCopy = (
  t: ReturnType<typeof useTranslations<"Bots.thread">>,
  style: TimeStyle
) => ({
  style,
  ownChonk: t("own_chonk"),
  anotherKivet: t("another_kivet"),
  quoted: (title: string) => t("quoted", { title }),
  // Joins by the rules of the language: in American English three names become "A, B, and C".
  list: (names: readonly string[]) =>
    new Intl.ListFormat(style.locale, { type: "conjunction" }).format(names),
  more: (count: number) => t("more", { count }),
  event: {
    file: t("event.file"),
    sinceLastWake: (count: number) => t("event.since_last_wake", { count }),
    botState: t("event.bot_state"),
    wakes: (count: number) => t("event.wakes", { count }),
    routine: (name: string) => t("event.routine", { name }),
    trigger: (name: string) => t("event.trigger", { name }),
    result: (title: string, outcome: WorkerOutcome) => t("event.result", { title, outcome }),
    brief: t("event.brief"),
    // The message chooses its wording by "on" or "off", not by a boolean.
    connection: (app: string, isConnected: boolean) =>
      t("event.connection", { app, state: isConnected ? "on" : "off" }),
    answered: t("event.answered"),
    // "always_allow" is worded as "yes". A choice that isn't in the map, such as "Saturday", is
    // shown as it was given.
    choice: (choice: string) => {
      const known = wireChoices.get(choice)
      return known ? t(`event.choices.${known}`) : choice
    },
    // Null becomes "none", so that the message has a value to choose its wording by. The same is
    // done for missing files and times below.
    message: (name: string | null) => t("event.message", { name: name ?? "none" }),
    appUsed: (title: string) => t("event.app_used", { title }),
    localTool: (server: string, tool: string) => t("event.local_tool", { server, tool }),
    localToolRanWithAnError: t("event.local_tool_error"),
    // An ending without an outcome counts as "other". If the translation is empty, null says that
    // there is nothing to show.
    localToolEnded: (outcome: string | null) =>
      t("event.local_tool_ended", { outcome: outcome ?? "other" }) || null
  },
  /** Null for tools without words of their own. */
  tool: (name: string, state: "running" | "done", subject: string) =>
    isOneOf(workedTools, name) ? t(`tools.${name}`, { state, subject }).trim() : null,
  archived: (threads: string) => t("archived", { threads }),
  notArchived: (threads: string) => t("not_archived", { threads }),
  alsoNotArchived: (threads: string) => t("also_not_archived", { threads }),
  failure: {
    title: (kind: string) => t("failure.title", { kind }),
    line: (bot: string) => t("failure.line", { bot }),
    // Null tells the caller to fall back on the general title and line.
    worded: (code: string, bot: string): FailureText | null =>
      isOneOf(wordedFailures, code)
        ? {
            title: t(`failure.worded.${code}.title`),
            line: t(`failure.worded.${code}.line`, { bot })
          }
        : null,
    stopped: t("failure.stopped"),
    stoppedLine: (bot: string) => t("failure.stopped_line", { bot })
  },
  notSent: (cause: NotSentReason, bot: string) => t("outbox.cause", { cause, bot }),
  // Wraps a cause that is already worded, so it takes the finished sentence and not its code.
  earlierFirst: (cause: string) => t("outbox.earlier_first", { cause }),
  sendErrorFileRefused: (fileName: string | null, code: string) =>
    t("outbox.file_refused", { code, file: fileName ?? "none" }),
  sendError: t("outbox.refused"),
  sendErrorFilesTooLarge: t("outbox.files_too_large"),
  quote: t("quote"),
  quoteAnswer: t("quote_answer"),
  quoteSource: {
    user: (at: string | null) => t("quote_source.user", { at: at ?? "none" }),
    // The time comes in as finished text; without one the message is told "none".
    bot: (name: string, at: string | null) => t("quote_source.bot", { name, at: at ?? "none" }),
    heading: (path: string, heading: string) => t("quote_source.heading", { path, heading })
  },
  chip: {
    yourMessage: t("chip.your_message"),
    messageOf: (name: string) => t("chip.message_of", { name }),
    underHeading: (name: string, heading: string) => t("chip.under_heading", { name, heading }),
    at: (source: string, time: string) => t("chip.at", { source, time }),
    quote: (source: string, words: string) => t("chip.quote", { source, words }),
    document: (name: string) => t("chip.document", { name }),
    file: (name: string) => t("chip.file", { name }),
    show: (name: string) => t("chip.show", { name }),
    documents: t("chip.documents"),
    remove: t("chip.remove"),
    removed: (names: string) => t("chip.removed", { names })
  },
  today: t("today"),
  yesterday: t("yesterday"),
  yesterdayAt: (time: string) => t("yesterday_at", { time }),
  dayAt: (day: string, time: string) => t("day_at", { day, time }),
  working: t("working"),
  trace: {
    earlier: t("trace.earlier"),
    later: t("trace.later"),
    earlierSteps: t("trace.earlier_steps")
  }
})
