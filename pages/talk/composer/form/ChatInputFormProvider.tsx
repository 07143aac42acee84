/*
 * Puts the form's methods into react-hook-form's context and wraps the children in a form element,
 * with the browser's own validation off, whose submit event goes to `handleSubmit`.
 */
import type { FormEvent, ReactNode } from "react"
import { FormProvider } from "react-hook-form"
import type { ChatInputForm } from "./ChatComposer.ts"

export interface ChatInputFormProviderProps {
  readonly form: ChatInputForm
  /**
   * Gets the raw event, so preventing the browser's page load is up to it.
   */
  readonly handleSubmit: (event: FormEvent<HTMLFormElement>) => void
  readonly children: ReactNode
}

/** A composer's form: what stands inside finds its fields with `useChatInputFormController`. */
export function ChatInputFormProvider({
  form,
  handleSubmit,
  children
}: ChatInputFormProviderProps) {
  return (
    <FormProvider {...form}>
      <form data-composer="form" noValidate onSubmit={handleSubmit} className="w-full min-w-0">
        {children}
      </form>
    </FormProvider>
  )
}
