import type { UseFormReturn } from "react-hook-form"
import { useTranslations } from "../../../../base/i18n/index.ts"

/** Sends the value of a form, and says in the form when it got lost. */
export function useSend(
  form: Pick<UseFormReturn, "setError">,
  onSubmit: (value: unknown) => Promise<void>
): (value: unknown) => Promise<void> {
  const t = useTranslations("Chat.schema_form")
  return async (value) => {
    try {
      await onSubmit(value)
    } catch {
      form.setError("root", { type: "sending", message: t("failed") })
    }
  }
}
