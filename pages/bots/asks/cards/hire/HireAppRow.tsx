/*
 * Renders one app of a drafted bot with its level, a sentence on what that level means, and
 * checkboxes for tools that would ask first. `hireAccessOf` turns the app and the choices made so
 * far into an access kind, and both the row and `useLevelMeaning` branch on it. The row keeps no
 * state: changes go up through `onLevel` and `onAllow` and come back as `choices`.
 */
import { HIRE_LEVELS, type HireApp, type HireLevel } from "#shared/records/bots/InboxItem.ts"
import {
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel
} from "../../../../base/design-system/index.ts"
import { useFormatter } from "../../../../base/i18n/index.ts"
import { ConnectorIcon, useAppConnections } from "../../../../parts/connectors/index.ts"
import { plain } from "../../words/browserSteps.ts"
import { hireAccessOf, isCodeHost, type HireChoices } from "../../words/hireAccess.ts"
import { asAction, toolWordsPastApp } from "../../words/toolWords.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"
import { LevelControl } from "./LevelControl.tsx"

export interface HireAppRowProps {
  readonly app: HireApp
  /**
   * Choices for all apps, keyed by server. The row reads its own part by `app.server`.
   */
  readonly choices: HireChoices
  readonly isBusy: boolean
  readonly onLevel: (level: HireLevel) => void
  /** Tools that may act by themselves though they would ask first. */
  readonly onAllow: (tools: string[]) => void
}

/** An app that a new bot would use, and how far it may go there. */
export function HireAppRow({ app, choices, isBusy, onLevel, onAllow }: HireAppRowProps) {
  const t = useAskTexts()
  const connection = useAppConnections()(app.server, app.name)
  const meaning = useLevelMeaning(app, choices)
  const access = hireAccessOf(app, choices)
  const name = plain(app.name)
  // The control needs one level for each kind of access. A code host knows just two here: "own" if
  // cloud code is allowed, else "reads". For "reads_only" the value stays out of sight, as no
  // control is rendered.
  const level =
    access.kind === "writes"
      ? access.level
      : access.kind === "code_host" && access.allowsCloudCode
        ? "own"
        : "reads"
  // The ticked tools. `onAllow` gets the full new list each time: the tool is taken out first and
  // added at the end only if ticked, so it can't stand there twice. From [a, b], unticking a gives
  // [b] and ticking c gives [a, b, c].
  const allowed = choices.suggestions[app.server] ?? []
  return (
    <li className="grid gap-2 py-3 first:pt-0 last:pb-0">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <ConnectorIcon connector={{ icon_url: connection.iconUrl ?? app.iconUrl ?? undefined }} />
        <span className="min-w-0 flex-1 font-medium wrap-anywhere">
          <bdi>{name}</bdi>
          {(connection.status === "missing" || connection.status === "configuration-needed") && (
            <span className="block text-ui-xs font-regular text-muted">{t("hire.to_connect")}</span>
          )}
        </span>
        {access.kind !== "reads_only" && (
          <LevelControl
            label={t("hire.level_of", { app: name })}
            levels={access.kind === "code_host" ? ["reads", "own"] : HIRE_LEVELS}
            level={level}
            isDisabled={isBusy}
            onChange={onLevel}
          />
        )}
      </div>
      <p className="wrap-anywhere text-muted">{meaning}</p>
      {access.kind === "writes" && access.level === "asks" && app.asksFirst.length > 0 && (
        <fieldset className="grid gap-1">
          <legend className="pb-1 text-ui-xs text-subtle">{t("hire.by_itself")}</legend>
          {app.asksFirst.map((tool) => (
            <SivoCheckboxContainer key={tool}>
              <SivoCheckbox
                checked={allowed.includes(tool)}
                isDisabled={isBusy}
                onCheckedChange={(isAllowed) =>
                  onAllow([
                    ...allowed.filter((other) => other !== tool),
                    ...(isAllowed === true ? [tool] : [])
                  ])
                }
              />
              <SivoCheckboxLabel className="first-letter:uppercase">
                {toolText(app.server, tool)}
              </SivoCheckboxLabel>
            </SivoCheckboxContainer>
          ))}
        </fieldset>
      )}
    </li>
  )
}

/** What the chosen level means in this app, in a sentence or two. */
function useLevelMeaning(app: HireApp, choices: HireChoices): string {
  // Calls hooks itself, so the row has to call it on every render, before any condition.
  const t = useAskTexts()
  const format = useFormatter()
  const access = hireAccessOf(app, choices)
  const isCode = isCodeHost(app.server)
  const toolsOf = (tools: readonly string[]): string =>
    format.list(tools.map((tool) => toolText(app.server, tool)))
  if (access.kind === "code_host") {
    return t(access.allowsCloudCode ? "hire.cloud_code" : "hire.no_cloud_code")
  }
  if (access.kind === "reads_only") return t("hire.reads_only")
  // Past the two returns above only the "writes" kind is left, which has these three.
  const { level, allowed, asking } = access
  if (level === "reads")
    return t(isCode ? "hire.reads_code" : "hire.reads", { app: plain(app.name) })
  if (level === "own") {
    const own = t(isCode ? "hire.own_code" : "hire.own", { tools: toolsOf(allowed) })
    return app.why ? `${own} ${t("hire.why", { reason: plain(app.why) })}` : own
  }
  // Names only those allowed tools that would otherwise ask. With `asksFirst` [a, b], `allowed`
  // [x, a] and `asking` [b], the first sentence names a, the second b, and x goes unmentioned. A
  // sentence without tools is dropped, so the result may be empty.
  const byItself = allowed.filter((tool) => app.asksFirst.includes(tool))
  return [
    ...(byItself.length > 0 ? [t("hire.own", { tools: toolsOf(byItself) })] : []),
    ...(asking.length > 0 ? [t("hire.asks", { tools: toolsOf(asking) })] : [])
  ].join(" ")
}

/**
 * Uses the same two helpers as `approvalDetailsOf`, so a tool is worded alike here and when it
 * later asks.
 */
const toolText = (server: string, tool: string): string =>
  plain(asAction(toolWordsPastApp(server, tool).join("_")))
