/*
 * Lists a bot's app levels and standing rules, and lets the user change a level or revoke a rule.
 * A change is first laid over the data from the props as a local pick or revoked id, then sent to
 * the service. The overlay lasts until the host's state shows a change of its own, or until the
 * call fails. Failures show one line above the apps and are also passed to the shared failure
 * hook.
 */
import { useState } from "react"
import { HIRE_LEVELS, type HireLevel } from "#shared/records/bots/InboxItem.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { LevelControl } from "../../../bots/asks/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { ConnectorIcon } from "../../../parts/connectors/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { ProfileSection, QuietLine, RowGlyph } from "./ProfileSection.tsx"
import { SaveFailureLine } from "./SaveFailureLine.tsx"
import {
  appLineOf,
  withShownLevels,
  withShownRules,
  type AppLineWords,
  type ChonkSettingsData,
  type LevelPick
} from "./settingsData.ts"
import { useTellSaveFailure } from "./useTellSaveFailure.ts"

interface AppsSectionProps {
  readonly data: ChonkSettingsData
}

/** What a bot may do with apps, and what its user has allowed for good. A change shows at once. */
export function AppsSection({ data }: AppsSectionProps) {
  const t = useTranslations("Bots.profile")
  const { botId, state } = useBotPageHost()
  const { kivets } = useDadiVudClient()
  const words = useAppLineWords()
  // Picks by app server. Each holds the level wanted and `from`, the level in the bot's state when
  // the picking began.
  const [levels, setLevels] = useState<ReadonlyMap<string, LevelPick>>(new Map())
  // Ids of rules hidden from the list while the bot's state still has them.
  const [revoked, setRevoked] = useState<ReadonlySet<string>>(new Set())
  const [hasFailed, setHasFailed] = useState(false)
  const tellFailure = useTellSaveFailure()
  // Both handlers end here when a call fails, before they take their own overlay entry back.
  const fail = (): void => {
    setHasFailed(true)
    tellFailure()
  }
  // Once the bot's state has a change, its word counts: somebody may take it back elsewhere.
  const waiting = [...levels].filter(([server, { from }]) =>
    state.apps?.some((app) => app.server === server && app.level === from)
  )
  // Setting state while rendering makes React render again at once, before the children are drawn.
  // The size check is what ends it: with two picks and one still waiting, 1 < 2 stores the shorter
  // map, and the next pass compares 1 with 1 and stops.
  if (waiting.length < levels.size) setLevels(new Map(waiting))
  // A revoked id is kept only as long as the state still lists its rule. Without any rule list
  // nothing is known, and the set is emptied.
  const known = state.toolRules?.filter(({ ruleId }) => revoked.has(ruleId)) ?? []
  if (known.length < revoked.size) setRevoked(new Set(known.map(({ ruleId }) => ruleId)))
  // Everything drawn below comes from this merged result, not from `data`, or a change would not
  // show until the state had caught up.
  const { access, rules, approvalMode } = withShownLevels(withShownRules(data, revoked), levels)
  // `from` has to be the level in the state, not the one on screen. Say the state has A and the
  // user picks B, then C: the second pick still passes A. Passing B would make the filter above
  // drop the pick in the next render, as the state does not have B.
  const pick = async (server: string, from: HireLevel, level: HireLevel): Promise<void> => {
    setHasFailed(false)
    setLevels((before) => new Map(before).set(server, { from, level }))
    try {
      await kivets.setLevel.mutate({ botId, server, level })
    } catch {
      fail()
      // Without its pick the app falls back to the level in the state. Picks for other apps stay.
      setLevels((before) => new Map([...before].filter(([other]) => other !== server)))
    }
  }
  const revoke = async (ruleId: string): Promise<void> => {
    setHasFailed(false)
    // A new set is built each time, because React compares by identity and would miss a change
    // made in place.
    setRevoked((before) => new Set([...before, ruleId]))
    try {
      await kivets.revokeRule.mutate({ botId, ruleId })
    } catch {
      fail()
      setRevoked((before) => new Set([...before].filter((other) => other !== ruleId)))
    }
  }
  return (
    <>
      <ProfileSection title={t("apps")}>
        {hasFailed && <SaveFailureLine failure={{ kind: "failed" }} />}
        {access.kind !== "apps" && (
          <>
            <QuietLine text={t(`${access.kind}_access`)} />
            {approvalMode !== null && <QuietLine text={t("mode", { mode: approvalMode })} />}
          </>
        )}
        {access.kind === "apps" && access.apps.length === 0 && <QuietLine text={t("no_apps")} />}
        {access.kind === "apps" &&
          access.apps.map((app) => (
            <div key={app.server} className="grid gap-1 py-1.5">
              <div className="@container/hire flex items-center gap-2">
                <RowGlyph>
                  <ConnectorIcon connector={app.iconUrl == null ? {} : { icon_url: app.iconUrl }} />
                </RowGlyph>
                <span className="min-w-0 flex-1 truncate">{app.name}</span>
                <LevelControl
                  label={t("level_for", { app: app.name })}
                  levels={HIRE_LEVELS}
                  level={app.level}
                  isDisabled={false}
                  onChange={(level) =>
                    void pick(app.server, levels.get(app.server)?.from ?? app.level, level)
                  }
                />
              </div>
              <QuietLine text={appLineOf(app, approvalMode, words)} />
            </div>
          ))}
      </ProfileSection>
      {rules && rules.length > 0 && (
        <ProfileSection title={t("rules")} count={rules.length}>
          {rules.map(({ ruleId, title, scope }) => {
            // The scope becomes part of the text when there is one. The same text goes into the
            // button's label, so that buttons which all read alike can be told apart by a screen
            // reader.
            const rule = scope === null ? title : t("rule_scope", { title, scope })
            return (
              <div key={ruleId} className="flex items-center gap-2 py-0.5">
                <bdi className="min-w-0 flex-1 truncate">{rule}</bdi>
                <SivoButton
                  variant="ghost"
                  size="xs"
                  aria-label={t("revoke_label", { title: rule })}
                  onClick={() => void revoke(ruleId)}
                >
                  {t("revoke")}
                </SivoButton>
              </div>
            )
          })}
        </ProfileSection>
      )}
    </>
  )
}

/**
 * Gathers the translated phrases for `appLineOf`, which can then choose among them without calling
 * hooks itself. Tool names are joined by the formatter in the manner of the user's language.
 */
function useAppLineWords(): AppLineWords {
  const t = useTranslations("Bots.profile.app_line")
  const format = useFormatter()
  const list = (tools: readonly string[]): string => format.list(tools)
  return {
    reads: t("reads"),
    readsCode: t("reads_code"),
    own: (tools) => t("own", { tools: list(tools) }),
    asks: (tools) => t("asks", { tools: list(tools) }),
    byMode: (mode, tools) => t("by_mode", { mode, tools: list(tools) }),
    // A null mode is worded as `ask`, since the message needs some mode to choose its text by.
    noListedWrites: (mode) => t("no_listed_writes", { mode: mode ?? "ask" }),
    code: t("code")
  }
}
