/*
 * Holds the state of taking on a bot: the step shown, what is being hired and why the last try
 * failed. Hiring from a template and from scratch both check their draft, give it a key and a
 * look, and pass the input to one shared function that lets a single request run at a time. That
 * function clears the old failure, waits for the result, renews the draft after a success and
 * tells the caller how it went.
 */
import { useRef, useState } from "react"
import type { HireInput } from "#shared/service/bots/kivets.ts"
import { kivetAvatarLook, lookForHire, useChiefName } from "../../../bots/faces/index.ts"
import { useListedKivets } from "../../../bots/procedures/index.ts"
import { hireKeyOf, inputOf, toTemplateInput, wordsOfTemplate } from "./drafts/hireInputs.ts"
import { canCreateKivet, type NewKivetDraft } from "./drafts/newKivetDraft.ts"
import { canHireTemplate, templateDraftOf, type TemplateDraft } from "./drafts/templateDraft.ts"
import { useNewBotDrafts, type NewBotDrafts } from "./drafts/useNewBotDrafts.ts"
import type { NewKivetFailure } from "./hire/newKivetFailure.ts"
import { useHire } from "./hire/useHire.ts"
import type { ChonkTemplate, TemplateId } from "./templates/chonkTemplates.ts"
import { chonkTemplateById, useChonkTemplates } from "./templates/useChonkTemplates.ts"

export type NewChonkStep =
  | { readonly kind: "deck" }
  | { readonly kind: "scratch" }
  | {
      readonly kind: "template"
      readonly templateId: TemplateId
      readonly focus: "hero" | "name"
    }

/** What is being hired: a template, or what its user has written. */
export type HireTarget = TemplateId | "scratch"

export interface NewChonkFlow {
  readonly templates: readonly ChonkTemplate[]
  readonly drafts: NewBotDrafts
  readonly step: NewChonkStep
  readonly goTo: (step: NewChonkStep) => void
  readonly failure: NewKivetFailure | null
  readonly hiring: HireTarget | null
  readonly isStartingSlowly: boolean
  readonly chiefName: string
  readonly maxKivets: number | null
  /** The template in the colour that its bot would get. */
  readonly templateWithLook: (template: ChonkTemplate) => ChonkTemplate
  /** From its form, or at once from its card, as it came. */
  readonly hireTemplate: (templateId: TemplateId, from: "step" | "card") => Promise<void>
  readonly hireFromScratch: () => Promise<void>
}

/** How a new bot comes about, wherever that is shown. `onHired` hears of each try; without an id it has failed. */
export function useNewChonkFlow(
  surface: "dialog" | "page",
  onHired: (name: string, botId: string | null) => void
): NewChonkFlow {
  const templates = useChonkTemplates()
  const { data: list } = useListedKivets()
  // Until the list has arrived, looks are picked as if no bot were listed.
  const listed = list?.kivets ?? []
  // Only the page hands the listed bots to the drafts, with null as long as they are unknown; the
  // dialog hands over null throughout.
  const drafts = useNewBotDrafts(surface === "page" ? (list?.kivets ?? null) : null)
  const chiefName = useChiefName()
  const [step, setStep] = useState<NewChonkStep>({ kind: "deck" })
  const [failure, setFailure] = useState<NewKivetFailure | null>(null)
  const [hiring, setHiring] = useState<HireTarget | null>(null)
  // A ref changes at once, while the hiring state shows only in the next render, so a second click
  // before that render is still turned away.
  const isHiring = useRef(false)
  const { hire, isStartingSlowly } = useHire()

  const hireOnce = async (
    target: HireTarget,
    draft: NewKivetDraft | TemplateDraft,
    input: HireInput
  ): Promise<NewKivetFailure | null | undefined> => {
    // Undefined means that nothing was tried, and null that the hire worked.
    if (isHiring.current) return undefined
    isHiring.current = true
    setFailure(null)
    setHiring(target)
    const result = await hire(input)
    // Failures are told apart by their kind; a success carries the new bot's id instead.
    const problem = "kind" in result ? result : null
    isHiring.current = false
    setHiring(null)
    setFailure(problem)
    // After a failure the draft stays, so that its user can change it and try again.
    if (!problem) drafts.startAnew(target, draft)
    onHired(input.name, "kind" in result ? null : result.botId)
    return problem
  }
  return {
    templates,
    drafts,
    step,
    goTo(next) {
      // A failure belongs to the step in which it came up, so moving on clears it.
      setFailure(null)
      setStep(next)
    },
    failure,
    hiring,
    isStartingSlowly,
    chiefName,
    maxKivets: list?.maxKivets ?? null,
    templateWithLook: (template) => ({
      ...template,
      look: lookForHire(template.look, listed) ?? template.look
    }),
    async hireTemplate(templateId, from) {
      const template = chonkTemplateById(templateId, templates)
      const edited = drafts.templateDraftFor(template)
      // From the card, only the face key of an edited draft counts: the rest is built anew from
      // the template, whatever was typed in its form before.
      const draft = from === "step" ? edited : templateDraftOf(template, edited.faceKey)
      if (!canHireTemplate(template, draft)) return
      const key = hireKeyOf(draft.faceKey, wordsOfTemplate(template, draft))
      const look = lookForHire(template.look, listed)
      const input = toTemplateInput(template, draft, key, look)
      const result = await hireOnce(templateId, draft, input)
      // A name that is taken leads from the card to the template's form, with the focus on the
      // name. The step is set directly, because goTo would clear the failure that has to be shown
      // there.
      if (result?.kind === "name_taken" && from === "card") {
        setStep({ kind: "template", templateId, focus: "name" })
      }
    },
    async hireFromScratch() {
      const { scratch } = drafts
      if (!canCreateKivet(scratch)) return
      // It keeps the face that its user has seen while they wrote.
      const look = kivetAvatarLook(scratch.faceKey)
      const key = hireKeyOf(scratch.faceKey, scratch)
      await hireOnce("scratch", scratch, inputOf(scratch, key, look))
    }
  }
}
