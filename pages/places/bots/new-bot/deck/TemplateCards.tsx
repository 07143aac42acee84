/*
 * Draws a grid of cards, one per template, from which a bot can be hired directly or its form
 * opened first. Each card works out from a draft that nobody has touched whether the template is
 * ready as it stands, and takes its description from the template's sentence with the example
 * texts filled in. The flow carries out the hire and the change of step.
 */
import { SivoButton, SivoTypographyH3 } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { chonkPlateStyle, KivetAvatar } from "../../../../bots/faces/index.ts"
import { canHireTemplate, jobOfTemplate, templateDraftOf } from "../drafts/templateDraft.ts"
import type { NewChonkFlow } from "../useNewChonkFlow.ts"

/** All jobs at a glance. Most can be given at once, each can be changed first. */
export function TemplateCards({ flow }: { readonly flow: NewChonkFlow }) {
  const t = useTranslations("Bots.new_bot")
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,320px),1fr))] gap-3">
      {flow.templates.map((plain) => {
        const template = flow.templateWithLook(plain)
        const { id, title, name, fields, look } = template
        // Not what somebody may have written in the form: whether this card can hire depends on
        // the values that the template brings along.
        const draft = templateDraftOf(template, "")
        // Kept apart from `draft`, so the examples fill the gaps of the sentence below without
        // counting as filled in.
        const examples = Object.fromEntries(
          fields.map(({ id: field, placeholder }) => [field, placeholder])
        )
        // While one card hires, its own button loads and those of the others are disabled, as
        // `flow.hiring` holds a single id.
        const isHiring = flow.hiring === id
        // A field whose own value is empty makes this false, and the card then offers just the
        // form. A template with no fields needs only a good name.
        const isComplete = canHireTemplate(template, draft)
        const openForm = () => flow.goTo({ kind: "template", templateId: id, focus: "hero" })
        return (
          <li
            key={id}
            style={chonkPlateStyle(look.way)}
            className="flex min-w-0 flex-col overflow-hidden rounded-card-md bg-card ring-1 ring-default shadow-card"
          >
            <div className="flex items-center gap-3 bg-(--chonk-50) px-4 py-3">
              <KivetAvatar
                botId={id}
                name=""
                size="hover"
                state={isHiring ? "working" : "idle"}
                look={look}
              />
              <SivoTypographyH3 size="default" weight="semibold" className="min-w-0">
                {title}
              </SivoTypographyH3>
            </div>
            <p className="grow px-4 pt-3 text-ui-md text-muted">
              {jobOfTemplate(template, { name, values: { ...examples } })}
            </p>
            <div className="flex flex-wrap justify-end gap-2 px-4 pt-3 pb-4">
              <SivoButton
                variant={isComplete ? "ghost" : "secondary"}
                aria-description={title}
                onClick={openForm}
              >
                {t(isComplete ? "adjust" : "fill_in")}
              </SivoButton>
              {isComplete && (
                <SivoButton
                  variant="secondary"
                  isLoading={isHiring}
                  isDisabled={flow.hiring !== null && !isHiring}
                  onClick={() => void flow.hireTemplate(id, "card")}
                >
                  {t("take_on_name", { name })}
                </SivoButton>
              )}
            </div>
          </li>
        )
      })}
    </ul>
  )
}
