import { useQuery } from "@tanstack/react-query"
import { useState, type ReactNode } from "react"
import type { ComputerNetwork } from "#shared/service/bots/computer.ts"
import {
  LoadFailure,
  SivoButton,
  SivoField,
  SivoSwitch,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useDadiVudClient, useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { InvalidNetworkPolicy, normalizeDomains } from "../../../panels/browser/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { Section } from "../panels/Section.tsx"
import { saveFailureOf } from "./saveFailureOf.ts"

/** The websites that the bots' computer may reach. */
export function NetworkSection() {
  const t = useTranslations("Bots.workspace.network")
  const { computer } = useDadiVudTRPC()
  const options = computer.network.queryOptions()
  const { data, isError, isFetching, refetch } = useQuery(
    { ...options, ...withPatience },
    queryClient
  )
  return (
    <NetworkFrame>
      {data ? (
        <Network
          network={data}
          onSaved={(network) => queryClient.setQueryData(options.queryKey, network)}
        />
      ) : (
        isError && (
          <LoadFailure text={t("unread")} isRetrying={isFetching} onRetry={() => void refetch()} />
        )
      )}
    </NetworkFrame>
  )
}

const NetworkFrame = ({ children }: { readonly children: ReactNode }) => (
  <Section title={useTranslations("Bots.workspace.network")("title")}>
    <div className="grid gap-3 px-2 py-1 text-ui-sm">{children}</div>
  </Section>
)

interface NetworkProps {
  readonly network: ComputerNetwork
  readonly onSaved: (network: ComputerNetwork) => void
}

function Network({ network, onSaved }: NetworkProps) {
  const { domains } = network
  const t = useTranslations("Bots.workspace.network")
  const { driver } = useBotPageHost().state.browser ?? {}
  // Also when their user drives the browser of another one.
  const holder = driver && driver.kind !== "nobody" ? "you" : "bot"
  const { computer } = useDadiVudClient()
  const [isLimited, setIsLimited] = useState(domains !== null)
  const [text, setText] = useState(domains?.join("\n") ?? "")
  const [known, setKnown] = useState(network)
  if (known !== network) {
    setKnown(network)
    setIsLimited(domains !== null)
    // Whoever lifts the limit for a while finds their list again.
    if (domains) setText(domains.join("\n"))
  }
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<string | null>(null)
  const save = async (next: ComputerNetwork): Promise<void> => {
    setIsSaving(true)
    setProblem(null)
    try {
      onSaved(await computer.setNetwork.mutate(next))
    } catch (error) {
      setProblem(saveFailureOf(error, holder, t).message)
      setIsLimited(domains !== null || next.domains !== null)
    } finally {
      setIsSaving(false)
    }
  }
  const saveList = (): void => {
    const entries = text.split(/[\s,;]+/).filter(Boolean)
    try {
      void save({ domains: [...normalizeDomains(entries.map(siteOf))] })
    } catch (error) {
      if (!(error instanceof InvalidNetworkPolicy)) throw error
      const { problem: wrong } = error
      setProblem(wrong.kind === "too_many" ? t("too_many", wrong) : t("not_a_domain", wrong))
    }
  }
  const toggle = (limits: boolean): void => {
    setIsLimited(limits)
    // A list that is yet to be written would shut out everything.
    if (!limits && domains !== null) void save({ domains: null })
  }
  return (
    <>
      <label className="flex items-center gap-3">
        <SivoSwitch checked={isLimited} onCheckedChange={toggle} />
        {t("limit")}
      </label>
      <p className="text-muted">{t(isLimited ? "some" : "all")}</p>
      {isLimited ? (
        <>
          <SivoField label={t("field")} error={problem}>
            <SivoTextarea
              dir="ltr"
              rows={5}
              value={text}
              onChange={({ target }) => {
                setText(target.value)
                setProblem(null)
              }}
            />
          </SivoField>
          <SivoButton
            className="justify-self-start"
            isLoading={isSaving}
            isDisabled={text.trim() === "" || text === domains?.join("\n")}
            onClick={saveList}
          >
            {t("save")}
          </SivoButton>
        </>
      ) : (
        problem && (
          <p role="alert" className="text-danger">
            {problem}
          </p>
        )
      )}
    </>
  )
}

/** People paste whole addresses, too, and write names in letters of their own. */
function siteOf(entry: string): string {
  const isMore = /[/\P{ASCII}]/u.test(entry)
  const address = URL.parse(entry) ?? (isMore ? URL.parse(`https://${entry}`) : null)
  return address?.hostname || entry
}
