/*
 * Offers the ways out when no project can be used: choose a folder, create a project or load the
 * list again. Which buttons appear, and which sentence explains them, follows from the callbacks
 * that are passed in.
 */
import { IconFolder, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AddFolder } from "./useAddFolder.ts"

export interface NoProjectProps extends AddFolder {
  readonly onNewProject: () => void
  /** Undefined when there really is none. */
  readonly onRetry?: (() => void) | undefined
}

/** In the composer's place: nothing can be asked before it is known where. */
export function NoProject({ addFolder, isAdding, onNewProject, onRetry }: NoProjectProps) {
  const t = useTranslations("Code.home")
  // A failed load comes first: with both a retry and a folder chooser the text speaks of the
  // failure, though both buttons are shown. Without a folder chooser, creating a project becomes
  // the primary button.
  const text = onRetry ? "projects_failed" : addFolder ? "needs_folder" : "needs_project"
  return (
    <div className="flex flex-col items-center gap-4 text-center text-ui-md text-muted">
      <p className="max-w-100 text-balance">{t(text)}</p>
      <div className="flex flex-wrap justify-center gap-2">
        {addFolder && (
          <SivoButton
            variant="primary"
            size="lg"
            isLoading={isAdding}
            onClick={() => void addFolder()}
          >
            <IconFolder size={16} aria-hidden />
            {t("choose_folder")}
          </SivoButton>
        )}
        <SivoButton variant={addFolder ? "secondary" : "primary"} size="lg" onClick={onNewProject}>
          {t("new_project")}
        </SivoButton>
        {onRetry && (
          <SivoButton variant="secondary" size="lg" onClick={onRetry}>
            {t("retry")}
          </SivoButton>
        )}
      </div>
    </div>
  )
}
