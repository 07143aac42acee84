/*
 * Offers what can be done with selected elements as objects: changing their order, replacing a
 * picture, deleting. Order and deletion go to the session's interaction, which gets no elements
 * and so acts on its own selection, while replacing a picture gets the slide and the element
 * directly. The elements passed in decide which controls are shown or enabled, so they have to
 * match that selection.
 */
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { IconImage, IconTrash, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { canReplacePicture, usePictureReplacement } from "../insert/usePictureReplacement.ts"
import { ORDER_ICONS } from "../menus/icons.ts"
import { canDeletePresentationElements, ELEMENT_ORDERS } from "../selection/SlideInteraction.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

interface ArrangeSectionProps {
  readonly slide: SlideState
  /** All that is selected. */
  readonly elements: readonly [ElementState, ...ElementState[]]
}

export function ArrangeSection({ slide, elements }: ArrangeSectionProps) {
  const t = useTranslations("SlidePanel")
  const replacePicture = usePictureReplacement()
  // The tuple type promises at least one element, so first needs no check. Anything in others
  // means several are selected: the order buttons are then disabled and the picture button is
  // gone, while deletion is judged by the whole list.
  const [first, ...others] = elements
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
            isDisabled={others.length > 0}
            onClick={() => void interaction.orderSelection(order)}
          />
        ))}
      </PanelRow>
      {canReplacePicture(first) && others.length === 0 && (
        <SivoButton
          variant="secondary"
          size="sm"
          icon={IconImage}
          className="self-start"
          onClick={() => void replacePicture(slide, first)}
        >
          {t("replace_picture")}
        </SivoButton>
      )}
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
