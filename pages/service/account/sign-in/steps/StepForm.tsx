/*
 * Frames the fields of a step with its heading, general messages, errors and submit button.
 * Messages come from the view and are split in two: those with a field belong to the StepField of
 * that name, and the rest appear here.
 */
import type { FormEvent, ReactNode } from "react"
import { SivoButton, SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useMessageText } from "../useMessageText.ts"
import type { FormView } from "../useSignInForm.ts"
import { StepHeading } from "./StepHeading.tsx"

export interface StepFormProps {
  readonly view: FormView
  readonly title: string
  readonly description?: ReactNode
  readonly submitLabel: string
  /**
   * Gets the raw submit event. The form does not hold back the browser's own submission, so the
   * handler has to.
   */
  readonly onSubmit: (event: FormEvent) => void
  /** The fields. */
  readonly children: ReactNode
}

/** One step of signing in: what it asks for, what went wrong, and the button that goes on. */
export function StepForm({
  view,
  title,
  description,
  submitLabel,
  onSubmit,
  children
}: StepFormProps) {
  const t = useTranslations("desktopAuth.problem")
  const textOf = useMessageText()
  const { messages, problem, isSubmitting } = view
  // An error with field null, as in the wrong password example, shows above the button; one with
  // "traits.email" is skipped here.
  const general = messages.filter(({ field }) => field === null)
  const errors = general.filter(({ type }) => type === "error").map(textOf)
  // noValidate turns off the browser's own checks, so an input of type "email" does not block
  // sending. The alert box is there even when empty, since screen readers announce text more
  // reliably when it enters an existing region.
  return (
    <form onSubmit={onSubmit} noValidate>
      <StepHeading title={title} description={description} />
      {general
        .filter(({ type }) => type !== "error")
        .map((message) => (
          <SivoTypographyP
            key={message.id}
            size="sm"
            className="mb-4 rounded-card-md bg-card-subtle px-3 py-2 wrap-anywhere select-text"
          >
            {textOf(message)}
          </SivoTypographyP>
        ))}
      {children}
      <div role="alert">
        {[...errors, ...(problem ? [t(problem)] : [])].map((text) => (
          <SivoTypographyP
            key={text}
            size="sm"
            variant="destructive"
            className="mb-3 wrap-anywhere"
          >
            {text}
          </SivoTypographyP>
        ))}
      </div>
      <SivoButton type="submit" size="lg" isLoading={isSubmitting} className="w-full">
        {submitLabel}
      </SivoButton>
    </form>
  )
}
