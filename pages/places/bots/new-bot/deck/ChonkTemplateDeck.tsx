/*
 * Lays the template forms over one another in a single grid cell and turns `active` into a
 * position for each, so that the cards fan out around the one in front. Arrow keys, clicks on a
 * card further back and the two buttons all go through `select`, which moves `active` and sends
 * the flow to its deck step. The text of each form comes from the flow's drafts and goes back
 * there, so turning the deck loses nothing that was written.
 */
import { Direction } from "radix-ui"
import { useEffect, useRef, useState, type KeyboardEvent } from "react"
import {
  cn,
  findPlaceAfterKey,
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton,
  SivoFlex
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { BLANK_SELECTOR, focusAtEnd } from "../form/Blank.ts"
import { ChonkForm } from "../form/ChonkForm.tsx"
import { TEMPLATE_COUNT } from "../templates/chonkTemplates.ts"
import type { NewChonkFlow } from "../useNewChonkFlow.ts"
import { cardPlacement, distanceOf } from "./cardPlacement.ts"

/** A fan of jobs. The one in front can be filled in. */
export function ChonkTemplateDeck({ flow }: { readonly flow: NewChonkFlow }) {
  const t = useTranslations("Bots.new_bot.deck")
  const isRightToLeft = Direction.useDirection() === "rtl"
  // Mirrors the fan: with right to left the next card, at distance 1, is shifted by 0.62 * -1 of
  // the free room and so lies to the left.
  const side = isRightToLeft ? -1 : 1
  // The first template is also the first in the document, so the blank that the effect below looks
  // up belongs to the card in front.
  const [active, setActive] = useState(0)
  const deck = useRef<HTMLElement>(null)
  // Whoever comes by keys, or back from a form, writes on.
  useEffect(() => focusAtEnd(deck.current!.querySelector<HTMLElement>(BLANK_SELECTOR)!), [])
  const select = (index: number): void => {
    // Adding the count keeps the remainder from going negative: with five templates, going back
    // from 0 gives (-1 + 5) % 5 = 4, and going on from 4 gives (5 + 5) % 5 = 0.
    setActive((index + TEMPLATE_COUNT) % TEMPLATE_COUNT)
    // What went wrong with one job says nothing of the next.
    flow.goTo({ kind: "deck" })
  }

  const onKeyDown = (event: KeyboardEvent): void => {
    // In a blank they move the caret.
    if ((event.target as HTMLElement).isContentEditable) return
    const index = findPlaceAfterKey(event.key, {
      from: active,
      count: TEMPLATE_COUNT,
      orientation: "horizontal",
      isRightToLeft,
      isRing: true
    })
    // Keys that do not move the deck keep what they do in the browser, as the default is prevented
    // after this check.
    if (index === null) return
    event.preventDefault()
    select(index)
  }
  return (
    // The arrow keys count wherever the focus is in it.
    <section
      ref={deck}
      aria-label={t("label")}
      onKeyDown={onKeyDown}
      className="flex flex-col gap-4 py-4"
    >
      <div className="@container grid grid-cols-[minmax(0,1fr)] place-items-center overflow-x-clip py-3">
        {flow.templates.map((plain, index) => {
          const template = flow.templateWithLook(plain)
          const isActive = index === active
          return (
            // The buttons below do the same for the keyboard.
            <div
              key={template.id}
              aria-hidden={!isActive}
              onClick={isActive ? undefined : () => select(index)}
              style={cardPlacement(distanceOf(index, active), side)}
              className={cn(
                "col-start-1 row-start-1 w-110 max-w-[calc(100%-32px)] rounded-card-md bg-card ring-1 ring-darker shadow-card",
                "transition-[transform,opacity] duration-200 ease-out motion-reduce:transition-none",
                !isActive && "cursor-pointer select-none"
              )}
            >
              <ChonkForm
                presentation="page"
                isActive={isActive}
                mode={{
                  kind: "template",
                  template,
                  draft: flow.drafts.templateDraftFor(template),
                  onDraftChange: (draft) => flow.drafts.changeTemplate(template, draft),
                  focus: "hero"
                }}
                failure={isActive ? flow.failure : null}
                maxKivets={flow.maxKivets}
                isHiring={flow.hiring === template.id}
                isStartingOska={flow.hiring === template.id && flow.isStartingSlowly}
                chiefName={flow.chiefName}
                onHire={() => void flow.hireTemplate(template.id, "step")}
              />
            </div>
          )
        })}
      </div>
      <SivoFlex alignItems="center" justifyContent="center" gap={2}>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconChevronLeftSm}
          aria-label={t("previous")}
          onClick={() => select(active - 1)}
        />
        <span role="status" className="text-ui-sm text-muted">
          {t("place", { place: active + 1, count: TEMPLATE_COUNT })}
        </span>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconChevronRightSm}
          aria-label={t("next")}
          onClick={() => select(active + 1)}
        />
      </SivoFlex>
    </section>
  )
}
