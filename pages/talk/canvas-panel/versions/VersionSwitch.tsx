/*
 * Shows which version of a document is open, with a button to each side that opens the
 * neighbouring one. The record names its neighbours by number, and `versions` supplies the records
 * to open.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCanvaContext } from "../../open-canvas/index.ts"

export interface VersionSwitchProps {
  readonly canva: CanvasRecord
  readonly versions: readonly CanvasRecord[] | undefined
}

/** Leads back and forth between the versions of a document, if there are several. */
export function VersionSwitch({ canva, versions }: VersionSwitchProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { setOpenCanva, areActionsDisabled } = useCanvaContext()
  const { id, prevVersion, nextVersion, versionIndex, versionCount } = canva
  // A single version leaves nothing to switch to.
  if (versionCount < 2) return null
  const step = (icon: IconComponent, label: string, target: number | null) => {
    // Versions of other documents may be in the list, so the id has to match too. With a null
    // target, or before the list is there, nothing is found and the button is disabled.
    const next = versions?.find((other) => other.id === id && other.version === target)
    return (
      <SivoButton
        variant="ghost"
        size="sm"
        mode="icon-only"
        icon={icon}
        aria-label={label}
        isDisabled={!next}
        onClick={() => next && setOpenCanva(next, { areActionsDisabled })}
      />
    )
  }
  // On the way to another version `areActionsDisabled` is handed on as it is.
  return (
    <div className="flex shrink-0 items-center">
      {step(IconChevronLeftSm, t("previous_version"), prevVersion)}
      <bdi className="text-ui-xs whitespace-nowrap text-subtle tabular-nums">
        {t("version", { versionIndex, versionCount })}
      </bdi>
      {step(IconChevronRightSm, t("next_version"), nextVersion)}
    </div>
  )
}
