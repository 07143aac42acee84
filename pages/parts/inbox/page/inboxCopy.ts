/*
 * Holds the shape of all inbox texts, the context that carries them, and a default set built from
 * translations. Whoever draws an inbox gets a copy object, from `useInboxCopy` or its own, and
 * puts it in the context; the pieces below read it with `useInboxShellCopy`.
 */
import { createContext, useContext, useMemo } from "react"
import { useLocale, useTimeZone, useTranslations } from "../../../base/i18n/index.ts"
import type { TimeCopy } from "../model/days.ts"

interface EmptyCopy {
  readonly title: string
  readonly description: string
}

/** All that an inbox says by itself. */
export interface InboxShellCopy extends TimeCopy {
  readonly title: string
  readonly search: string
  readonly owner: string
  readonly allOwners: string
  readonly waiting: string
  /**
   * Takes a time already put into words, not a moment.
   */
  readonly later: (when: string) => string
  readonly notices: string
  readonly summary: (count: number, when: string) => string
  readonly clear: EmptyCopy
  readonly noMatch: EmptyCopy
  readonly showEarlier: string
  readonly back: string
  readonly landed: (title: string) => string
  readonly loading: string
}

/**
 * Null by default, so that a missing provider shows up as an error and not as empty texts.
 */
export const InboxShellCopyContext = createContext<InboxShellCopy | null>(null)

export function useInboxShellCopy(): InboxShellCopy {
  const copy = useContext(InboxShellCopyContext)
  if (!copy) throw new Error("This piece of the inbox must be used within an InboxShell")
  return copy
}

/** The texts for whoever has none of their own. */
export function useInboxCopy(): InboxShellCopy {
  const t = useTranslations("Code.inbox")
  const locale = useLocale()
  const timeZone = useTimeZone()
  // The same object is kept until the locale, time zone or translator changes. A new one on each
  // render would make all readers of the context render again.
  return useMemo(
    () => ({
      locale,
      timeZone,
      title: t("title"),
      search: t("search"),
      owner: t("owner"),
      allOwners: t("all_owners"),
      waiting: t("groups.waiting"),
      later: (when) => t("groups.later", { when }),
      notices: t("groups.notices"),
      today: t("groups.today"),
      yesterday: t("groups.yesterday"),
      // Day, date and time go in as separate values, so each translation can set their order.
      settledAt: (moment) => t("settled_at", { ...moment }),
      backAt: (moment) => t("back_at", { ...moment }),
      summary: (count, when) => t("summary", { count, when }),
      clear: { title: t("clear.title"), description: t("clear.description") },
      noMatch: { title: t("no_match.title"), description: t("no_match.description") },
      showEarlier: t("show_earlier"),
      back: t("back"),
      landed: (title) => t("landed", { title }),
      loading: t("loading")
    }),
    [locale, timeZone, t]
  )
}
