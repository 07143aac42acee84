/*
 * Shows one store template in a side sheet and turns what is entered into a draft to connect. The
 * template's texts and the prefilled values seed the form, and a schema built from the template's
 * parameters says what is valid. On submit, connect first asks whether the title is taken and then
 * hands the draft to onConnect. In the form, parameter values are an array matched to the
 * parameters by position; they get their keys back when the draft is made.
 */
import { useMemo } from "react"
import { z } from "zod"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import {
  SivoButton,
  SivoForm,
  SivoFormField,
  SivoInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSheet,
  SivoSheetClose,
  SivoSheetContent,
  SivoSheetDescription,
  SivoSheetFooter,
  SivoSheetHeader,
  SivoSheetTitle,
  SivoTextarea,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  SectionHeader,
  SecretInput,
  useIsConnectorNameTaken
} from "../../../parts/connectors/index.ts"
import { getLocalizedText } from "./getLocalizedText.ts"
import { getInitialParameterValue, type ParameterValues } from "./marketplaceParameters.ts"

/** What somebody has made of a template. */
export interface StoreConnectorDraft {
  readonly title: string
  readonly description: string
  /**
   * By the key of the parameter. An optional one that was left empty is present with the empty
   * text.
   */
  readonly parameters: Readonly<Record<string, string>>
}

export interface StoreConnectorDetailPanelProps {
  readonly integration: StoreIntegration
  /**
   * First values for the fields, by parameter key. They can be typed over, and a secret among them
   * is ignored.
   */
  readonly prefilled: ParameterValues
  /** What was typed stays when nothing comes of it. */
  readonly onConnect: (draft: StoreConnectorDraft) => Promise<void>
  readonly onClose: () => void
}

/** Beside the store: one template, and what it wants to know. */
export function StoreConnectorDetailPanel({
  integration: { name, description, parameters },
  prefilled,
  onConnect,
  onClose
}: StoreConnectorDetailPanelProps) {
  const t = useTranslations("Connections.marketplace")
  const locale = useLocale()
  // Rebuilt when the parameters or the translation function change, because the messages are fixed
  // at the moment the schema is made.
  const schema = useMemo(
    () =>
      z.object({
        title: z.string().trim().min(1, t("no_name")),
        description: z.string().trim(),
        values: z.array(z.string().trim()).superRefine((values, context) => {
          // The array is checked as a whole, since whether a value may be empty depends on the
          // parameter at the same index, which the check of a single string can't see.
          for (const [index, { is_optional }] of parameters.entries()) {
            // Values are trimmed by now, so three spaces count as empty: fine for an optional
            // parameter, refused for the others.
            if (values[index] || is_optional) continue
            // The path is relative to the array, so index 2 is reported at values.2, the name
            // under which its field is registered.
            context.addIssue({ code: "custom", path: [index], message: t("no_value") })
          }
        })
      }),
    [parameters, t]
  )
  // The order of the parameters must carry over here. For a select with the options north and
  // south, a text and a secret, with 7 prefilled for the text, values begins as "north", "7", "".
  const form = useSivoForm({
    schema,
    defaultValues: {
      title: getLocalizedText(name, locale),
      description: getLocalizedText(description, locale),
      values: parameters.map((parameter) => getInitialParameterValue(parameter, prefilled))
    }
  })
  const isNameTaken = useIsConnectorNameTaken()
  const connect = async ({ title, description, values }: z.infer<typeof schema>): Promise<void> => {
    // Whoever can't be asked refuses the connector, too, and says why.
    if (await isNameTaken(title).catch(() => false)) {
      form.setError("title", { message: t("name_taken") }, { shouldFocus: true })
      return
    }
    // Turns positions back into keys: for the keys pier and port, the values "north" and "7"
    // become pier: "north" and port: "7".
    await onConnect({
      title,
      description,
      parameters: Object.fromEntries(parameters.map(({ key }, index) => [key, values[index] ?? ""]))
    })
  }
  // The sheet is open as long as it is rendered. A wish to close only calls onClose, so the owner
  // has to stop rendering the panel.
  return (
    <SivoSheet open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoSheetContent>
        <SivoSheetHeader>
          <SivoSheetTitle className="wrap-anywhere">
            {getLocalizedText(name, locale)}
          </SivoSheetTitle>
          <SivoSheetDescription className="wrap-anywhere">
            {getLocalizedText(description, locale)}
          </SivoSheetDescription>
        </SivoSheetHeader>
        <SivoForm form={form} onSubmit={connect} className="flex-1 content-start">
          {parameters.length > 0 && <SectionHeader index={1} label={t("parameters")} />}
          {parameters.map(({ key, name: label = {}, type, options = [], is_optional }, index) => {
            const field = `values.${index}` as const
            // For the secret and text inputs. A select takes its value and onChange from the form
            // field instead, and shows no hint that it is optional.
            const input = {
              ...form.register(field),
              ...(is_optional && { placeholder: t("optional") })
            }
            return (
              <SivoFormField
                key={key}
                form={form}
                name={field}
                label={getLocalizedText(label, locale) || toTitleCase(key)}
              >
                {type === "select" ? (
                  ({ field: { value, onChange } }) => (
                    <SivoSelect value={value} onValueChange={onChange}>
                      <SivoSelectTrigger className="w-full" />
                      <SivoSelectContent>
                        {options.map((option) => (
                          <SivoSelectItem key={option.value} value={option.value}>
                            {option.value}
                          </SivoSelectItem>
                        ))}
                      </SivoSelectContent>
                    </SivoSelect>
                  )
                ) : type === "secret" ? (
                  <SecretInput {...input} />
                ) : (
                  <SivoInput {...input} dir="auto" autoComplete="off" spellCheck={false} />
                )}
              </SivoFormField>
            )
          })}
          {parameters.length > 0 && <SectionHeader index={2} label={t("naming")} />}
          <SivoFormField form={form} name="title" label={t("name")}>
            <SivoInput {...form.register("title")} dir="auto" maxLength={200} autoComplete="off" />
          </SivoFormField>
          <SivoFormField form={form} name="description" label={t("details")}>
            <SivoTextarea
              {...form.register("description")}
              dir="auto"
              rows={3}
              maxLength={2000}
              placeholder={t("optional")}
            />
          </SivoFormField>
          <SivoSheetFooter>
            <SivoSheetClose asChild>
              <SivoButton variant="secondary">{t("cancel")}</SivoButton>
            </SivoSheetClose>
            <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
              {t("connect")}
            </SivoButton>
          </SivoSheetFooter>
        </SivoForm>
      </SivoSheetContent>
    </SivoSheet>
  )
}
