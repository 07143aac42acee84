import { useQuery } from "@tanstack/react-query"
import { useEffect, useRef } from "react"
import type { SignIn } from "#shared/service/bots/computer.ts"
import { LoadFailure } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames, useNow } from "../../../bots/faces/index.ts"
import { useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { useDatesCopy } from "../../../parts/schedules/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { Section } from "../panels/Section.tsx"
import { ComputerControls } from "./ComputerControls.tsx"
import { toSignInRow } from "./toSignInRow.ts"

interface SignInsSectionProps {
  /** They are all gone. */
  readonly onReset: () => void
}

/** Where the bots' browsers are signed in. */
export function SignInsSection({ onReset }: SignInsSectionProps) {
  const t = useTranslations("Bots.workspace.sign_ins")
  const { computer } = useDadiVudTRPC()
  const options = computer.signIns.queryOptions()
  const { data, isError, isFetching, refetch } = useQuery(
    { ...options, ...withPatience },
    queryClient
  )
  const driver = useBotPageHost().state.browser?.driver.kind
  const knownDriver = useRef(driver)
  useEffect(() => {
    if (knownDriver.current === driver) return
    knownDriver.current = driver
    // Whoever has driven may have signed in.
    void refetch()
  }, [driver, refetch])
  const signIns = data?.signIns ?? []
  const forget = (): void => {
    void queryClient.invalidateQueries({ queryKey: options.queryKey })
    onReset()
  }
  return (
    <Section
      title={t("title")}
      {...(data && { count: signIns.length, emptyLine: t("none") })}
      action={signIns.length > 0 && <ComputerControls onReset={forget} />}
    >
      {isError && !data ? (
        <LoadFailure text={t("failed")} isRetrying={isFetching} onRetry={() => void refetch()} />
      ) : (
        signIns.map((signIn) => (
          <SignInRow key={`${signIn.site} ${signIn.account}`} signIn={signIn} />
        ))
      )}
    </Section>
  )
}

function SignInRow({ signIn }: { readonly signIn: SignIn }) {
  const t = useTranslations("Bots.workspace.sign_ins")
  const format = useFormatter()
  const chonkNames = useChonkNames()
  const now = useNow()
  const dates = useDatesCopy()
  const { site, account, since, used } = toSignInRow(signIn, { now, chonkNames, dates, format, t })
  const by = used?.by && t("by", { bot: used.by.name ?? "none" })
  return (
    <div className="grid gap-0.5 rounded-card-md border border-default p-3 text-ui-sm">
      <span className="flex min-w-0 gap-2">
        <bdi className="truncate font-medium">{site}</bdi>
        <bdi className="truncate text-muted">{account}</bdi>
      </span>
      <span className="text-ui-xs text-subtle">
        {[since, [used?.line, by].filter(Boolean).join(" ")].filter(Boolean).join(" · ")}
      </span>
    </div>
  )
}
