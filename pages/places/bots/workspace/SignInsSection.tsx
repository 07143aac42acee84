import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { SignIn } from "#shared/service/bots/computer.ts"
import { SivoButton, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames, useNow } from "../../../bots/faces/index.ts"
import { useDadiVudClient, useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { calendarDaysBack, useDatesCopy } from "../../../parts/schedules/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Where the bots' browsers are signed in. */
export function SignInsSection() {
  const t = useTranslations("Bots.workspace.sign_ins")
  const { computer } = useDadiVudTRPC()
  const { computer: calls } = useDadiVudClient()
  const { confirm } = useSivoConfirmDialog()
  const options = computer.signIns.queryOptions()
  const { data, isError } = useQuery({ ...options, ...withPatience }, queryClient)
  const [problem, setProblem] = useState<"held" | "sign_out_failed" | null>(null)
  const signOut = async (): Promise<void> => {
    setProblem(null)
    try {
      const { done } = await calls.signOutEverywhere.mutate()
      if (!done) setProblem("held")
    } catch {
      setProblem("sign_out_failed")
    }
    await queryClient.invalidateQueries({ queryKey: options.queryKey })
  }
  const signIns = data?.signIns ?? []
  return (
    <section aria-label={t("title")} className="grid gap-2 text-ui-sm">
      <div className="flex items-center justify-between gap-2">
        <h2 className="font-medium">{t("title")}</h2>
        {signIns.length > 0 && (
          <SivoButton
            variant="secondary"
            size="sm"
            onClick={() =>
              confirm({
                title: t("ask"),
                description: t("explain"),
                confirm: { label: t("sign_out"), isDestructive: true, onClick: signOut }
              })
            }
          >
            {t("sign_out")}
          </SivoButton>
        )}
      </div>
      {problem && (
        <p role="alert" className="text-danger">
          {t(problem)}
        </p>
      )}
      {isError && !data && <p className="text-muted">{t("failed")}</p>}
      {data && signIns.length === 0 && <p className="text-muted">{t("none")}</p>}
      {signIns.map((signIn) => (
        <SignInRow key={`${signIn.site} ${signIn.account}`} signIn={signIn} />
      ))}
    </section>
  )
}

/** By how many days ago. */
const usedKeys = ["used_today", "used_yesterday"] as const

function SignInRow({ signIn }: { readonly signIn: SignIn }) {
  const t = useTranslations("Bots.workspace.sign_ins")
  const format = useFormatter()
  const names = useChonkNames()
  const now = useNow()
  const dates = useDatesCopy()
  const { site, account, since, lastUsedAt, lastUsedBy } = signIn
  const moment = (at: string) => {
    const date = new Date(at)
    return {
      daysBack: calendarDaysBack(date.getTime(), now, dates),
      time: format.dateTime(date, { timeStyle: "short" }),
      day: format.dateTime(date, { month: "short", day: "numeric" })
    }
  }
  const begun = moment(since)
  const used = lastUsedAt === null ? null : moment(lastUsedAt)
  const usedWords = used && t(usedKeys[used.daysBack] ?? "used", used)
  const by = lastUsedBy && t("by", { bot: names.get(lastUsedBy.botId) ?? t("some_bot") })
  return (
    <div className="grid gap-0.5 rounded-card-md border border-default p-3">
      <span className="flex min-w-0 gap-2">
        <bdi className="truncate font-medium">{site}</bdi>
        <bdi className="truncate text-muted">{account}</bdi>
      </span>
      <span className="text-ui-xs text-subtle">
        {[
          begun.daysBack === 0 ? t("since_today", begun) : t("since", begun),
          usedWords && [usedWords, by].filter(Boolean).join(" ")
        ]
          .filter(Boolean)
          .join(" · ")}
      </span>
    </div>
  )
}
