import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { IconTrash, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ORDER_ICONS } from "../menus/icons.ts"
import { canDeletePresentationElements, ELEMENT_ORDERS } from "../selection/SlideInteraction.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

export function ArrangeSection({ elements }: { readonly elements: readonly ElementState[] }) {
  const t = useTranslations("SlidePanel")
  const { interaction } = useOpenDeck().session
  return (
    <PanelSection title={t("arrange")}>
      <PanelRow label={t("order")}>
        {ELEMENT_ORDERS.map((order) => (
          <SivoButton
            key={order}
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={ORDER_ICONS[order]}
            aria-label={t(`orders.${order}`)}
            title={t(`orders.${order}`)}
            isDisabled={elements.length !== 1}
            onClick={() => void interaction.orderSelection(order)}
          />
        ))}
      </PanelRow>
      <SivoButton
        variant="secondary"
        size="sm"
        icon={IconTrash}
        className="self-start"
        isDisabled={!canDeletePresentationElements(elements)}
        onClick={() => void interaction.deleteSelection()}
      >
        {t("delete")}
      </SivoButton>
    </PanelSection>
  )
}
