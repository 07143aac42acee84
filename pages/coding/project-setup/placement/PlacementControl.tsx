import {
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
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
  if (placements.length < 2) return null
  const shown = pendingPlacement ?? value
  const current = getPlacementKind(shown)
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          aria-label={`${t("name")}: ${t(`names.${current}`)}`}
          isLoading={pendingPlacement !== null}
          className="min-w-0 shrink"
        >
          <PlacementIcon placement={shown} />
          <span className="truncate @max-sm/chat-input-row:hidden">{t(`names.${current}`)}</span>
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start" {...(onCloseAutoFocus && { onCloseAutoFocus })}>
        <SivoDropdownMenuRadioGroup
          value={current}
          onValueChange={(kind) => {
            const chosen = placements.find((placement) => getPlacementKind(placement) === kind)
            if (chosen) onChange(chosen)
          }}
        >
          {placements.map(getPlacementKind).map((kind) => (
            <SivoDropdownMenuRadioItem
              key={kind}
              value={kind}
              description={t(`descriptions.${kind}`)}
            >
              {t(`names.${kind}`)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
