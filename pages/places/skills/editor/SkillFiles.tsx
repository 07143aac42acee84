/*
 * Connects a skill's values to the directory editor, which knows only paths and contents. On the
 * way in, body and assets become one list of files. On the way back, a change to SKILL.md goes
 * into `body`, and one to any other path goes into `assets`. Nothing is stored here: the values
 * and the open path belong to the parent.
 */
import type { SyncIdentifier } from "../../../base/code-editor/index.ts"
import { DirectoryFileEditor } from "../../../base/directory-editor/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getSkillEditorDirectoryFiles } from "../files/getSkillEditorDirectoryFiles.ts"
import {
  deleteSkillEditorAssetPath,
  renameSkillEditorAssetPath
} from "../files/skillAssetChanges.ts"
import {
  SKILL_ENTRY_FILE_PATH,
  type SkillAssets,
  type SkillFormValues
} from "../files/SkillFormValues.ts"

export interface SkillFilesProps {
  readonly values: SkillFormValues
  readonly invalidAssetPaths: readonly string[]
  readonly isReadOnly: boolean
  readonly syncIdentifier: SyncIdentifier
  /** Of the file whose text shows; SKILL.md when there is none. */
  readonly openPath: string
  readonly onOpen: (path: string) => void
  /**
   * Takes a function from the current values to the new ones, not the new values themselves.
   */
  readonly onChange: (change: (values: SkillFormValues) => SkillFormValues) => void
}

/**
 * Stands outside the component so that each render passes the same array.
 */
const pinnedPaths = [SKILL_ENTRY_FILE_PATH]

/** A skill's files in a tree, beside the text of one of them. */
export function SkillFiles({
  values,
  invalidAssetPaths,
  isReadOnly,
  syncIdentifier,
  openPath,
  onOpen,
  onChange
}: SkillFilesProps) {
  const t = useTranslations("Skills.editor.fields")
  // Builds on the values handed to the function, not on those of this render, and leaves title,
  // description and body alone. With `a.md` present, writing `b.md` yields both.
  const changeAssets = (change: (assets: SkillAssets) => SkillAssets): void =>
    onChange((values) => ({ ...values, assets: change(values.assets) }))
  // `openPath` may name a file that was deleted or renamed, or that a discard took away; then
  // SKILL.md shows. `Object.hasOwn` keeps a path such as "constructor" from being taken for a file
  // merely because objects inherit that name.
  return (
    <div className="min-h-0 flex-1 overflow-clip rounded-card-md bg-card ring-1 ring-default">
      <DirectoryFileEditor
        files={getSkillEditorDirectoryFiles(values, {
          entryFileDisplayName: SKILL_ENTRY_FILE_PATH,
          entryFilePlaceholder: t("body.placeholder"),
          assetFilePlaceholder: t("assets.placeholder"),
          invalidAssetPaths
        })}
        pinnedPaths={pinnedPaths}
        activePath={Object.hasOwn(values.assets, openPath) ? openPath : SKILL_ENTRY_FILE_PATH}
        onActivePathChange={onOpen}
        fileTreeVisibility="toggleable"
        isReadOnly={isReadOnly}
        syncIdentifier={syncIdentifier}
        onWriteFile={(path, content) =>
          path === SKILL_ENTRY_FILE_PATH
            ? onChange((values) => ({ ...values, body: content }))
            : changeAssets((assets) => ({ ...assets, [path]: content }))
        }
        onRenamePath={(rename) =>
          changeAssets((assets) => renameSkillEditorAssetPath(assets, rename))
        }
        onDeletePath={(entry) =>
          changeAssets((assets) => deleteSkillEditorAssetPath(assets, entry))
        }
      />
    </div>
  )
}
