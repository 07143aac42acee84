/*
 * Turns picked files into the values of a new skill and moves to the page that begins with them. A
 * file, a directory and an archive each have their own way in; they meet in `open` when they
 * succeed and in `refuse` when something is thrown. An archive is unpacked first and then goes the
 * way of a directory. Failures are told in toasts, so the returned promises don't carry them to
 * the caller.
 */
import { MAX_SKILL_ASSET_COUNT } from "#shared/records/skills/limits.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  parseSkillDirectoryFiles,
  parseSkillFile,
  SkillFileNotUtf8,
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
  const tellWhatIsLeftOut = useLeftOutNotice()
  const { push } = useAppNavigationActions()
  const open = (values: SkillFormValues): void => {
    // The draft comes before the move, so that the new page finds it.
    setSkillImportDraft(values)
    push(NEW_SKILL_PATH)
  }
  const describeSize = ({ path, maxBytes }: SkillFileTooLarge): string => {
    // The size of the limit alone picks the text: 262,144 bytes are told as 256 KiB for a file,
    // 10,485,760 as 10 MiB for an archive.
    const maxKiB = maxBytes / 1024
    return maxKiB < 1024
      ? t("file_too_large", { path, maxKiB })
      : t("archive_too_large", { path, maxMiB: maxKiB / 1024 })
  }
  // Size and encoding have texts of their own. Any other error is told by the usual reason of the
  // way the files came in.
  const refuse = (
    error: unknown,
    usualReason: "invalid_file" | "invalid_directory" | "invalid_archive"
  ): void => {
    toast.error(
      error instanceof SkillFileTooLarge
        ? describeSize(error)
        : t(error instanceof SkillFileNotUtf8 ? "not_utf8" : usualReason)
    )
  }
  const openDirectory = async (files: readonly PickedFile[]): Promise<void> =>
    open(
      await parseSkillDirectoryFiles(files, {
        maxAssetCount: MAX_SKILL_ASSET_COUNT,
        onMaxAssetCountExceeded: () =>
          toast.error(t("max_assets_count", { max: MAX_SKILL_ASSET_COUNT })),
        onFilesLeftOut: tellWhatIsLeftOut
      })
    )
  return {
    async importFile([file]) {
      // No file was picked, which is no error.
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
        // Loaded once an archive is picked. The import stands within the `try`, so that a failure
        // to load it is told as well.
        const { readSkillArchive } = await import("../files/readSkillArchive.ts")
        await openDirectory(await readSkillArchive(archive))
      } catch (error) {
        refuse(error, "invalid_archive")
      }
    }
  }
}

/** Of many files, the notice names so many. */
const MAX_NAMED_FILES = 4

function useLeftOutNotice(): (paths: readonly string[]) => void {
  const t = useTranslations("Skills.overview.import.left_out")
  const format = useFormatter()
  return (paths) => {
    // Of six paths four are named, and `more` counts the other 2. With four or fewer, `count` is 0
    // and nothing is added.
    const named = paths.slice(0, MAX_NAMED_FILES)
    const count = paths.length - named.length
    const names = format.list(count > 0 ? [...named, t("more", { count })] : named)
    toast.warning({
      title: t("title", { count: paths.length }),
      description: t("description", { names })
    })
  }
}

const isSkillMarkdownFile = ({ name }: File): boolean => /\.(?:md|markdown)$/i.test(name)
