/*
 * Asks for a meeting's new name in a form and hands it to the caller. It is open as long as it is
 * mounted, so the caller has to remove it when onClose is called.
 */
import { z } from "zod"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoInput,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * Spaces around the name go, and an empty name passes: useChangeMeeting turns it into no name of
 * the user's own.
 */
const schema = z.object({ title: z.string().trim() })

interface RenameMeetingDialogProps {
  readonly title: string
  readonly onRename: (title: string) => void
  readonly onClose: () => void
}

export function RenameMeetingDialog({ title, onRename, onClose }: RenameMeetingDialogProps) {
  const t = useTranslations("Meetings")
  const form = useSivoForm({ schema, defaultValues: { title } })
  const rename = ({ title: typed }: z.infer<typeof schema>): void => {
    // An untouched name sends no change. Either way the dialog closes at once, without waiting for
    // the service, so a refusal has to be reported elsewhere.
    if (typed !== title) onRename(typed)
    onClose()
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t("rename")}</SivoDialogTitle>
        <SivoForm form={form} onSubmit={rename}>
          <SivoFormField form={form} name="title" label={t("name")}>
            <SivoInput dir="auto" {...form.register("title")} />
          </SivoFormField>
          <SivoDialogFooter>
            <SivoDialogClose asChild>
              <SivoButton variant="secondary">{t("cancel")}</SivoButton>
            </SivoDialogClose>
            <SivoButton type="submit">{t("rename_confirm")}</SivoButton>
          </SivoDialogFooter>
        </SivoForm>
      </SivoDialogContent>
    </SivoDialog>
  )
}
