/*
 * Offers export, the enable policy, discarding and deletion of a skill in one menu. The rights on
 * `skill` and the presence of `onDiscard` decide which entries show, so a new skill, whose `skill`
 * is null, has neither policy nor deletion. Exports take the values now on the page, saved or not.
 * The menu holds two states of its own: whether an export runs, which turns its button into a
 * loader, and whether the policy dialog is open.
 */
import { useState } from "react"
import type { Skill } from "#shared/service/skills.ts"
import {
  IconDots,
  IconDownload,
  IconTrash,
  IconUser,
  IconXmark,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import type { SkillExportFormat } from "../export/exportNames.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { SkillEnablePolicyDialog } from "../overview/SkillEnablePolicyDialog.tsx"
import { useDeleteSkill } from "../overview/useDeleteSkill.ts"
import { useSetSkillEnablePolicy } from "../overview/useSetSkillEnablePolicy.ts"
import { SKILLS_PATH } from "../skillPaths.ts"
import { useAskToDiscard } from "./useAskToDiscard.ts"

export interface ManageSkillMenuProps {
  /** Null for a new one. */
  readonly skill: Skill | null
  /** Exported as they are on the page. */
  readonly values: SkillFormValues
  /** Absent while there is nothing to discard. */
  readonly onDiscard: (() => void) | undefined
  /**
   * Called before the menu leaves for the skills list, so that the owner of the draft can drop it.
   */
  readonly onDeleted: () => void
}

/**
 * The menu lists them in this order. Each needs a text named after it: "pdf" is looked up as
 * `actions.export_pdf`.
 */
const formats: readonly SkillExportFormat[] = ["zip", "md", "pdf"]

/** Everything that can be done with a skill beside writing it. */
export function ManageSkillMenu({ skill, values, onDiscard, onDeleted }: ManageSkillMenuProps) {
  const t = useTranslations("Skills.editor")
  const askToDiscard = useAskToDiscard()
  const { replace } = useAppNavigationActions()
  const { isExporting, exportAs } = useSkillExport(values)
  // The dialog is mounted only while this is true, so each opening starts with fresh state.
  const [isPolicyOpen, setIsPolicyOpen] = useState(false)
  // The page is told first, while it is still there, and then the list replaces the current
  // history entry. Going back therefore does not return to the page of the deleted skill.
  const deleteSkill = useDeleteSkill(() => {
    onDeleted()
    replace(SKILLS_PATH)
  })
  return (
    <>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            size="sm"
            variant="ghost-muted"
            mode="icon-only"
            icon={IconDots}
            isLoading={isExporting}
            aria-label={t("actions.label")}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          {formats.map((format) => (
            <SivoDropdownMenuItem
              key={format}
              icon={IconDownload}
              onSelect={() => void exportAs(format)}
            >
              {t(`actions.export_${format}`)}
            </SivoDropdownMenuItem>
          ))}
          {skill?.canSetEnablePolicy && (
            <SivoDropdownMenuItem icon={IconUser} onSelect={() => setIsPolicyOpen(true)}>
              {t("actions.policy")}
            </SivoDropdownMenuItem>
          )}
          {(onDiscard || skill?.isOwner) && <SivoDropdownMenuSeparator />}
          {onDiscard && (
            <SivoDropdownMenuItem icon={IconXmark} onSelect={() => askToDiscard(onDiscard)}>
              {t("actions.discard")}
            </SivoDropdownMenuItem>
          )}
          {skill?.isOwner && (
            <SivoDropdownMenuItem
              icon={IconTrash}
              isDestructive
              onSelect={() => deleteSkill(skill)}
            >
              {t("actions.delete")}
            </SivoDropdownMenuItem>
          )}
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
      {isPolicyOpen && skill && (
        <PolicyDialog skill={skill} onClose={() => setIsPolicyOpen(false)} />
      )}
    </>
  )
}

function PolicyDialog({ skill, onClose }: { readonly skill: Skill; readonly onClose: () => void }) {
  const { isSaving, setPolicy } = useSetSkillEnablePolicy()
  return (
    <SkillEnablePolicyDialog
      skill={skill}
      isSaving={isSaving}
      onClose={onClose}
      onSubmit={async (policy) => {
        // A falsy result leaves the dialog open, with what was chosen still in it, for another
        // try.
        if (await setPolicy(skill, policy)) onClose()
      }}
    />
  )
}

/**
 * One flag covers all formats. `exportAs` catches what goes wrong and reports it itself, which is
 * why the menu can call it without waiting for the promise.
 */
function useSkillExport(values: SkillFormValues) {
  const t = useTranslations("Skills.editor")
  const [isExporting, setIsExporting] = useState(false)
  const exportAs = async (format: SkillExportFormat): Promise<void> => {
    setIsExporting(true)
    try {
      // The export code is loaded with the first export rather than with the editor. The import
      // stands inside the `try` because loading it can fail, too, for instance without a network.
      const { downloadSkillExport } = await import("../export/downloadSkillExport.ts")
      await downloadSkillExport(values, values.title, format)
    } catch {
      toast.error(t("errors.export_failed"))
    }
    // Reached after success and failure alike, as the `catch` does not throw again. Otherwise the
    // button would go on loading.
    setIsExporting(false)
  }
  return { isExporting, exportAs }
}
