import { useState } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { BotRoutinesTab, BotRoutineTab } from "../panels/BotRoutinesTab.tsx"
import { routineKey } from "../panels/panelTargets.ts"
import { ChiefPlace } from "./ChiefPlace.tsx"

/** What the chief does by itself. */
export function RoutinesPage() {
  const [shownKey, setShownKey] = useState<string | null>(null)
  return (
    <ChiefPlace place="routines" onOpenRoutine={({ routine }) => setShownKey(routineKey(routine))}>
      <Routines shownKey={shownKey} onBack={() => setShownKey(null)} />
    </ChiefPlace>
  )
}

interface RoutinesProps {
  readonly shownKey: string | null
  readonly onBack: () => void
}

function Routines({ shownKey, onBack }: RoutinesProps) {
  const t = useTranslations("Bots.workspace")
  const { openPanel } = useBotPageHost()
  if (shownKey === null) return <BotRoutinesTab onOpen={openPanel} />
  return (
    <div className="flex size-full flex-col">
      <SivoButton variant="ghost" size="sm" className="mx-6 self-start" onClick={onBack}>
        {t("back")}
      </SivoButton>
      <div className="min-h-0 flex-1">
        <BotRoutineTab shownKey={shownKey} onOpen={openPanel} />
      </div>
    </div>
  )
}
