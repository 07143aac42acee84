import { MAX_SKILL_ASSET_COUNT } from "#shared/records/skills/limits.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  parseSkillDirectoryFiles,
  parseSkillFile,
  SkillFileTooLarge,
  type PickedFile
} from "../files/parseSkillDirectoryFiles.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { NEW_SKILL_PATH } from "../skillPaths.ts"
import { setSkillImportDraft } from "./importDraft.ts"

/** Reads a skill from files, and opens it as a new one. */
export function useSkillImport(): {
  readonly importFile: (files: readonly File[]) => Promise<void>
  readonly importDirectory: (files: readonly File[]) => Promise<void>
  readonly importArchive: (files: readonly File[]) => Promise<void>
} {
  const t = useTranslations("Skills.overview.import.errors")
  const { push } = useAppNavigationActions()
  const open = (values: SkillFormValues): void => {
    setSkillImportDraft(values)
    push(NEW_SKILL_PATH)
  }
  const refuse = (
    error: unknown,
    usualReason: "invalid_file" | "invalid_directory" | "invalid_archive"
  ): void => {
    toast.error(
      error instanceof SkillFileTooLarge
        ? t("file_too_large", { path: error.path, maxKiB: error.maxBytes / 1024 })
        : t(usualReason)
    )
  }
  const openDirectory = async (files: readonly PickedFile[]): Promise<void> =>
    open(
      await parseSkillDirectoryFiles(files, {
        maxAssetCount: MAX_SKILL_ASSET_COUNT,
        onMaxAssetCountExceeded: () =>
          toast.error(t("max_assets_count", { max: MAX_SKILL_ASSET_COUNT }))
      })
    )
  return {
    async importFile([file]) {
      if (!file) return
      if (!isSkillMarkdownFile(file)) {
        toast.error(t("unsupported_file"))
        return
      }
      try {
        open(await parseSkillFile(file))
      } catch (error) {
        refuse(error, "invalid_file")
      }
    },
    async importDirectory(files) {
      if (files.length === 0) return
      try {
        await openDirectory(files)
      } catch (error) {
        refuse(error, "invalid_directory")
      }
    },
    async importArchive([archive]) {
      if (!archive) return
      try {
        const { readSkillArchive } = await import("../files/readSkillArchive.ts")
        await openDirectory(await readSkillArchive(archive))
      } catch (error) {
        refuse(error, "invalid_archive")
      }
    }
  }
}

const isSkillMarkdownFile = ({ name }: File): boolean => /\.(?:md|markdown)$/i.test(name)
