import { useNavigate } from "@tanstack/react-router"
import { useState } from "react"
import { IconArrowLeft, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames } from "../../../bots/faces/index.ts"
import { usePeekedBots } from "../../../bots/procedures/index.ts"
import { botPageHref } from "../../../service/navigation/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { RoutineRows } from "../panels/BotRoutinesTab.tsx"
import { ReadyRoutineTab } from "../panels/BotRoutineTab.tsx"
import { routineKey } from "../panels/panelTargets.ts"
import { ChiefPlace } from "./ChiefPlace.tsx"
import { PlaceScrollArea } from "./PlaceScrollArea.tsx"

/** What the bots do by themselves. */
export const RoutinesPageView = () => (
  <ChiefPlace place="routines">
    <Routines />
  </ChiefPlace>
)

interface ShownRoutine {
  readonly botId: string
  readonly key: string
}

function Routines() {
  const t = useTranslations("Bots.workspace")
  const navigate = useNavigate()
  const { botId: chiefId, state: chief, openPanel } = useBotPageHost()
  const names = useChonkNames()
  // The chief is followed already.
  const others = usePeekedBots([...names.keys()].filter((botId) => botId !== chiefId))
  const bots = [[chiefId, chief] as const, ...others].filter(
    ([, { schedules, triggers }]) => schedules.length + triggers.length > 0
  )
  const [shown, setShown] = useState<ShownRoutine | null>(null)
  const [shownId, shownBot] = bots.find(([botId]) => botId === shown?.botId) ?? []
  if (shown && shownId !== undefined && shownBot) {
    return (
      <div className="flex size-full flex-col">
        <div className="mx-auto w-full max-w-3xl px-2 pt-2">
          <SivoButton variant="ghost" size="sm" icon={IconArrowLeft} onClick={() => setShown(null)}>
            {t("back")}
          </SivoButton>
        </div>
        <div className="min-h-0 flex-1">
          <ReadyRoutineTab
            botId={shownId}
            state={shownBot}
            routineKey={shown.key}
            onOpen={(target) => {
              if (target.kind !== "thread") openPanel(target)
              else {
                const { threadId } = target
                void navigate({
                  href: botPageHref({ botId: shownId, threadId, documentPath: null })
                })
              }
            }}
          />
        </div>
      </div>
    )
  }
  return (
    <PlaceScrollArea>
      <div className="mx-auto grid max-w-[calc(var(--measure)+2*var(--hang)+32px)] gap-6 px-8 py-4">
        {bots.length === 0 && <p className="px-2 text-ui-sm text-muted">{t("no_routines")}</p>}
        {bots.map(([botId, state]) => (
          <section
            key={botId}
            aria-label={names.get(botId) ?? state.botName}
            className="grid gap-1"
          >
            <h2 className="px-2 text-ui-xs font-medium text-subtle">
              <bdi>{names.get(botId) ?? state.botName}</bdi>
            </h2>
            <RoutineRows
              botId={botId}
              state={state}
              filter="all"
              onOpen={(routine) => setShown({ botId, key: routineKey(routine) })}
            />
          </section>
        ))}
      </div>
    </PlaceScrollArea>
  )
}
