import { useQuery } from "@tanstack/react-query"
import type { SignIn } from "#shared/service/bots/computer.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames, useNow } from "../../../bots/faces/index.ts"
import { useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { useDatesCopy } from "../../../parts/schedules/index.ts"
import { queryClient } from "../../../service/query/index.ts"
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
  const { data, isError } = useQuery({ ...options, ...withPatience }, queryClient)
  const signIns = data?.signIns ?? []
  const forget = (): void => {
    void queryClient.invalidateQueries({ queryKey: options.queryKey })
    onReset()
  }
  return (
    <section aria-label={t("title")} className="grid gap-2 text-ui-sm">
      <div className="flex items-start justify-between gap-2">
        <h2 className="font-medium">{t("title")}</h2>
        {signIns.length > 0 && <ComputerControls onReset={forget} />}
      </div>
      {isError && !data && <p className="text-muted">{t("failed")}</p>}
      {data && signIns.length === 0 && <p className="text-muted">{t("none")}</p>}
      {signIns.map((signIn) => (
        <SignInRow key={`${signIn.site} ${signIn.account}`} signIn={signIn} />
      ))}
    </section>
  )
}

function SignInRow({ signIn }: { readonly signIn: SignIn }) {
  const t = useTranslations("Bots.workspace.sign_ins")
  const format = useFormatter()
  const chonkNames = useChonkNames()
  const now = useNow()
  const dates = useDatesCopy()
  const { site, account, since, used } = toSignInRow(signIn, { now, chonkNames, dates, format, t })
  const by = used?.by && t("by", { bot: used.by.name })
  return (
    <div className="grid gap-0.5 rounded-card-md border border-default p-3">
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
