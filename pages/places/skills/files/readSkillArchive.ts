import { unzipSync, type Unzipped } from "fflate"
import { MAX_SKILL_ASSET_BYTES, MAX_SKILL_ASSET_COUNT } from "#shared/records/skills/limits.ts"
import { SkillFileTooLarge, type PickedFile } from "./parseSkillDirectoryFiles.ts"
import { isEditableSkillAssetName, isHiddenSkillImportPath } from "./skillAssets.ts"
import { SKILL_ENTRY_FILE_PATH } from "./SkillFormValues.ts"

/** As much as the files of the largest skill have together. */
const MAX_ARCHIVE_BYTES = MAX_SKILL_ASSET_COUNT * MAX_SKILL_ASSET_BYTES

/** The files of a ZIP, as if the folder in it had been picked. None is unpacked before it is read. */
export async function readSkillArchive(archive: File): Promise<PickedFile[]> {
  const checkSize = (size: number): void => {
    if (size > MAX_ARCHIVE_BYTES) throw new SkillFileTooLarge(archive.name, MAX_ARCHIVE_BYTES)
  }
  checkSize(archive.size)
  const bytes = new Uint8Array(await archive.arrayBuffer())
  const entries = listEntries(bytes)
  const texts = entries.filter(({ name }) => canBeText(name))
  // A small archive can hold a lot: it says how much, and gets no more room than that.
  checkSize(texts.reduce((total, { size }) => total + size, 0))
  const names = new Set(texts.map(({ name }) => name))
  let unpacked: Unzipped | undefined
  return entries.map(({ name, size }) => ({
    name,
    size,
    async bytes() {
      unpacked ??= unzipSync(bytes, { filter: (entry) => names.has(entry.name) })
      return unpacked[name]!
    }
  }))
}

const canBeText = (name: string): boolean =>
  name === SKILL_ENTRY_FILE_PATH || isEditableSkillAssetName(name)

/** Without folders, and without what systems put beside files. */
function listEntries(bytes: Uint8Array): readonly Pick<PickedFile, "name" | "size">[] {
  const entries: Pick<PickedFile, "name" | "size">[] = []
  unzipSync(bytes, {
    filter({ name, size, originalSize, compression }) {
      if (!name.endsWith("/") && !isHiddenSkillImportPath(name)) {
        // What lies there as it is takes the room that it has, whatever it says.
        entries.push({ name, size: compression === 0 ? size : originalSize })
      }
      return false
    }
  })
  return entries
}
