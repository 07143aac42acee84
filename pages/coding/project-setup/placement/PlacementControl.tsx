/*
 * Shows where a session is to run and lets somebody choose another place. The choice control works
 * with kinds, so placements are turned into kinds for display and a picked kind is turned back
 * into its placement.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { ComposerChoice } from "../../pieces/index.ts"
import { getPlacementKind, PlacementIcon } from "../../session-lists/index.ts"
import type { Placement } from "./placements.ts"

export interface PlacementControlProps {
  readonly placements: readonly Placement[]
  readonly value: Placement
  /** It is being made ready. */
  readonly pendingPlacement: Placement | null
  readonly onChange: (placement: Placement) => void
  readonly onCloseAutoFocus?: (event: Event) => void
}

export function PlacementControl({
  placements,
  value,
  pendingPlacement,
  onChange,
  onCloseAutoFocus
}: PlacementControlProps) {
  const t = useTranslations("Code.composer.placement")
  // With fewer than two placements there is nothing to choose.
  if (placements.length < 2) return null
  // A placement still being prepared is shown in place of the current value, along with a loading
  // sign.
  const shown = pendingPlacement ?? value
  const current = getPlacementKind(shown)
  return (
    <ComposerChoice
      label={t("name")}
      icon={<PlacementIcon placement={shown} />}
      value={current}
      valueName={t(`names.${current}`)}
      options={placements.map(getPlacementKind).map((kind) => ({
        value: kind,
        name: t(`names.${kind}`),
        description: t(`descriptions.${kind}`)
      }))}
      isLoading={pendingPlacement !== null}
      onChange={(kind) => {
        // The first placement of that kind wins, so kinds should not repeat in the list.
        const chosen = placements.find((placement) => getPlacementKind(placement) === kind)
        if (chosen) onChange(chosen)
      }}
      onCloseAutoFocus={onCloseAutoFocus}
    />
  )
}
