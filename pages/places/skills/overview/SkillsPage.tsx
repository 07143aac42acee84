/*
 * Puts together the page of skills: a header with the ways to add one, the list of the account and
 * the section of this machine. Each import action clicks a hidden file input, whose change event
 * passes the files through takeFiles to the matching import function. While the browser is idle,
 * the page also loads the editor ahead.
 */
import { useEffect, useRef, useState, type ChangeEvent } from "react"
import { useLoadEditorModule } from "../../../base/code-editor/index.ts"
import {
  IconBoxArchive,
  IconFile,
  IconFolderUpload,
  IconPlus,
  IconSparkle,
  PageLayout
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { loadSkillEditor } from "../loadSkillEditor.ts"
import { LocalSkillsSection } from "../local/LocalSkillsSection.tsx"
import { NEW_SKILL_PATH } from "../skillPaths.ts"
import { clearSkillImportDraft } from "./importDraft.ts"
import { SkillsList } from "./SkillsList.tsx"
import { useSkillImport } from "./useSkillImport.ts"

/** What the user has taught the assistant, and what others share of it. */
export function SkillsPage() {
  const t = useTranslations("Skills.overview")
  const { importFile, importDirectory, importArchive } = useSkillImport()
  // Kept here and not in SkillsList, because the section of local skills filters by the same text.
  const [search, setSearch] = useState("")
  const fileInput = useRef<HTMLInputElement>(null)
  // With webkitdirectory the browser lets the user pick a folder and gives its files, those of
  // subfolders included, as one flat list.
  const directoryInput = useRef<HTMLInputElement>(null)
  const archiveInput = useRef<HTMLInputElement>(null)
  const loadEditorModule = useLoadEditorModule()
  // Waits for an idle moment so that the loading does not hold up the first drawing of the page.
  // Failure is ignored, since nothing on this page needs the editor.
  useEffect(() => {
    // The editor is large, and here for the first skill that is opened.
    const idle = requestIdleCallback(
      () => void Promise.all([loadSkillEditor(), loadEditorModule()]).catch(() => {})
    )
    // Leaving the page earlier cancels the loading if it has not begun. Once begun, it runs on.
    return () => cancelIdleCallback(idle)
  }, [loadEditorModule])
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconSparkle}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          {/* What was imported before and then left alone is not wanted. */}
          <AppButtonLink icon={IconPlus} href={NEW_SKILL_PATH} onClick={clearSkillImportDraft}>
            {t("create")}
          </AppButtonLink>
        </PageLayout.Header.MainActions>
        <PageLayout.Header.MenuActions>
          <PageLayout.Header.MenuAction icon={IconFile} onSelect={() => fileInput.current?.click()}>
            {t("import.file")}
          </PageLayout.Header.MenuAction>
          <PageLayout.Header.MenuAction
            icon={IconFolderUpload}
            onSelect={() => directoryInput.current?.click()}
          >
            {t("import.directory")}
          </PageLayout.Header.MenuAction>
          <PageLayout.Header.MenuAction
            icon={IconBoxArchive}
            onSelect={() => archiveInput.current?.click()}
          >
            {t("import.archive")}
          </PageLayout.Header.MenuAction>
        </PageLayout.Header.MenuActions>
      </PageLayout.Header>
      <PageLayout.Content>
        <input
          ref={fileInput}
          type="file"
          hidden
          accept=".md,.markdown,text/markdown"
          onChange={(event) => void importFile(takeFiles(event))}
        />
        <input
          ref={directoryInput}
          type="file"
          hidden
          webkitdirectory=""
          onChange={(event) => void importDirectory(takeFiles(event))}
        />
        <input
          ref={archiveInput}
          type="file"
          hidden
          accept=".zip,application/zip"
          onChange={(event) => void importArchive(takeFiles(event))}
        />
        <SkillsList search={search} onSearchChange={setSearch} />
        <LocalSkillsSection search={search} />
      </PageLayout.Content>
    </PageLayout>
  )
}

/** The same files can be chosen again. */
function takeFiles({ currentTarget }: ChangeEvent<HTMLInputElement>): File[] {
  // Copied into an array before the reset below, which empties the input's own list. This has to
  // run during the event, as currentTarget is gone afterwards; the handlers call it as an
  // argument, before any waiting.
  const files = [...(currentTarget.files ?? [])]
  // A browser fires no change event when the same file is picked twice in a row, unless the value
  // was cleared in between.
  currentTarget.value = ""
  return files
}
