/*
 * Turns a draft into the row of texts and blanks that a form shows, together with the problems of
 * those blanks. A template brings its own sentence, while a bot from scratch takes a translated
 * one with a name and a job in it. Both ways make their blanks through one helper, which also
 * collects the problems in a list that starts empty on each render. Edits leave through
 * `onDraftChange` as a new draft, and nothing is kept here between renders.
 */
import { characterLength } from "#shared/records/bots/texts.ts"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"
import { useTranslations, withoutIsolation } from "../../../../base/i18n/index.ts"
import { nameProblemOf, type NewKivetDraft } from "../drafts/newKivetDraft.ts"
import { MAX_BLANK_LENGTH, type TemplateDraft } from "../drafts/templateDraft.ts"
import type { ChonkTemplate } from "../templates/chonkTemplates.ts"
import { blanksOf, sentencePartsOf } from "../templates/sentenceParts.ts"
import { NAME_BLANK, stopAfter, type Blank, type FormPart } from "./Blank.ts"

/**
 * `kind` tells the two apart. Both drafts have a `name` and an `updateCadence`, so the name blank
 * can be built from `draft` before `kind` is looked at.
 */
export type ChonkFormMode =
  | {
      readonly kind: "scratch"
      readonly draft: NewKivetDraft
      readonly onDraftChange: (draft: NewKivetDraft) => void
    }
  | {
      readonly kind: "template"
      readonly template: ChonkTemplate
      readonly draft: TemplateDraft
      readonly onDraftChange: (draft: TemplateDraft) => void
      readonly focus: "hero" | "name"
    }

/** What may be added to the sentence. */
export type Extra = "details" | "updates"

/**
 * Plain strings among the parts are text to read, the rest are blanks. Errors stand in the order
 * in which the blanks were built, which is the order of the sentence.
 */
export interface FormParts {
  readonly parts: readonly FormPart[]
  /** What is wrong with the blanks, under the ids that they name. */
  readonly errors: readonly { readonly id: string; readonly text: string }[]
}

/**
 * The sentence of a form, and what is wrong with it. Whoever has asked for the bot is also told what is missing.
 */
export function useFormParts(
  mode: ChonkFormMode,
  extras: ReadonlySet<Extra>,
  {
    formId,
    takenName,
    isTried
  }: { readonly formId: string; readonly takenName: string | null; readonly isTried: boolean }
): FormParts {
  const t = useTranslations("Bots.new_bot")
  const errors: { id: string; text: string }[] = []
  const { draft } = mode

  // Fills in the defaults of a blank and finds its problem. It also adds to `errors`, so it must
  // run once for each blank shown: a second call would list the same problem twice.
  const blankOf = (
    blank: Omit<Blank, "errorId" | "isRequired" | "isLong"> & Partial<Blank>,
    problem: string | null = null
  ): Blank => {
    const { blankId, value, maxLength, isRequired = true, isLong = false } = blank
    // Outer white space doesn't count, so a blank holding nothing but spaces is missing, not
    // filled.
    const count = characterLength(value.trim())
    // One problem at most, the first that applies: what the caller found, then the length, then a
    // missing answer. With a limit of 10, twelve letters give "too_long" whether or not the form
    // was tried, while an empty blank stays quiet until `isTried`.
    const text =
      problem ??
      (count > maxLength ? t("problem.too_long", { count, max: maxLength }) : null) ??
      (isTried && isRequired && count === 0 ? t("problem.missing", { blank: blank.label }) : null)
    // A space would split the id in two where `aria-describedby` names it. Form "a b" and blank
    // "job" give "a-b-job".
    const errorId = text === null ? null : `${formId} ${blankId}`.replaceAll(" ", "-")
    if (text !== null && errorId !== null) errors.push({ id: errorId, text })
    return { ...blank, isRequired, isLong, errorId }
  }

  const nameBlank = (onChange: (name: string) => void): Blank => {
    const { name } = draft
    // Compared with the name that was refused, so the problem goes as soon as the person types
    // another: "Pip " still counts as "Pip", "Pip 2" doesn't.
    const isTaken = takenName !== null && name.trim() === takenName.trim()
    const problem = isTaken
      ? t("problem.name_taken", { name: takenName })
      : nameProblemOf(name) === "refused"
        ? t("problem.name_refused")
        : null
    return blankOf(
      {
        blankId: NAME_BLANK,
        label: t("blank.name"),
        placeholder: t("blank.name_example"),
        value: name,
        maxLength: NEW_KIVET_LIMITS.name,
        onChange
      },
      problem
    )
  }

  /** How often it reports, as one more sentence. */
  const updatesClause = (value: string, onChange: (value: string) => void): readonly FormPart[] => [
    ` ${t("clause.updates")} `,
    blankOf({
      blankId: "updates",
      label: t("blank.updates"),
      placeholder: t("blank.updates_example"),
      value,
      maxLength: NEW_KIVET_LIMITS.updateCadence,
      isRequired: false,
      isLong: true,
      onChange
    }),
    stopAfter(value)
  ]

  if (mode.kind === "template") {
    const { template, onDraftChange } = mode
    const { values, updateCadence } = mode.draft
    const parts = sentencePartsOf(template).map((part): FormPart => {
      if (part.kind === "text") return part.text
      if (part.kind === "name") return nameBlank((name) => onDraftChange({ ...mode.draft, name }))
      const { id, label, placeholder } = part.field
      // Neither flag is given, so a template's blanks are required and short. A field without an
      // entry in `values` reads as empty.
      return blankOf({
        blankId: id,
        label,
        placeholder,
        value: values[id] ?? "",
        maxLength: MAX_BLANK_LENGTH,
        // Copies the draft of this render, so the other blanks keep their answers.
        onChange: (value) => onDraftChange({ ...mode.draft, values: { ...values, [id]: value } })
      })
    })
    // Without the extra no blank is built, so a cadence left in the draft can't raise a problem
    // that nobody sees.
    const updates = extras.has("updates")
      ? updatesClause(updateCadence, (value) =>
          onDraftChange({ ...mode.draft, updateCadence: value })
        )
      : []
    return { parts: [...parts, ...updates], errors }
  }

  const { onDraftChange } = mode
  const { assignment, role, updateCadence } = mode.draft
  const job = { id: "job", label: t("blank.job"), value: "", placeholder: t("blank.job_example") }
  // The translation gets "{name}" and "{job}" as its values, so the braces survive it and mark
  // where to split. The empty `value` of `job` is never shown: the blank reads `assignment`.
  const sentence = sentencePartsOf({
    sentence: withoutIsolation(t("sentence", blanksOf([NAME_BLANK, job.id]))),
    fields: [job]
  })
  const parts = sentence.map((part): FormPart => {
    if (part.kind === "text") return part.text
    if (part.kind === "name") return nameBlank((name) => onDraftChange({ ...mode.draft, name }))
    return blankOf({
      blankId: "job",
      label: job.label,
      placeholder: job.placeholder,
      value: assignment,
      maxLength: NEW_KIVET_LIMITS.assignment,
      isLong: true,
      onChange: (value) => onDraftChange({ ...mode.draft, assignment: value })
    })
  })
  const details: readonly FormPart[] = extras.has("details")
    ? [
        ` ${t("clause.details")} `,
        blankOf({
          blankId: "details",
          label: t("blank.role"),
          placeholder: t("blank.role_example"),
          value: role,
          maxLength: NEW_KIVET_LIMITS.role,
          isRequired: false,
          onChange: (value) => onDraftChange({ ...mode.draft, role: value })
        }),
        stopAfter(role)
      ]
    : []
  const updates = extras.has("updates")
    ? updatesClause(updateCadence, (value) =>
        onDraftChange({ ...mode.draft, updateCadence: value })
      )
    : []
  // Details and updates are sentences of their own, so the stop after the job comes before them.
  return { parts: [...parts, stopAfter(assignment), ...details, ...updates], errors }
}
