/*
 * Draws the icon buttons that belong to a state. `pillActions` decides which and in what order,
 * `looks` gives the icon, and a press sends the action's own name.
 */
import type { RecorderAction, RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import {
  IconMediaPause,
  IconMediaPlay,
  IconMediaStop,
  IconXmark,
  SivoButton
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { pillActions } from "./pillActions.ts"
import type { PillView } from "./PillStore.ts"

const looks = {
  pause: IconMediaPause,
  resume: IconMediaPlay,
  stop: IconMediaStop,
  close: IconXmark
}

/**
 * Narrows the type too, so that `looks[action]` can be read without a cast. An action without an
 * icon gets no button.
 */
const hasLook = (action: RecorderAction): action is keyof typeof looks => action in looks

export interface PillButtonsProps {
  readonly view: PillView
  readonly onAction: RecorderAPI["sendAction"]
}

export function PillButtons({ view: { state }, onAction }: PillButtonsProps) {
  const t = useTranslations("recorder.actions")
  // Null and states without an entry, such as "starting", both end as an empty row.
  const actions = state ? (pillActions[state] ?? []) : []
  return actions.filter(hasLook).map((action) => (
    <SivoButton
      key={action}
      variant="ghost"
      size="sm"
      mode="icon-only"
      icon={looks[action]}
      aria-label={t(action)}
      // A tooltip of the page would end where the window is cut.
      title={t(action)}
      onClick={() => onAction(action)}
    />
  ))
}
