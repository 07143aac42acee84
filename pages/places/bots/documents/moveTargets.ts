import type { Folder, TargetFolder } from "../../../bots/documents/index.ts"

export interface MoveTarget extends TargetFolder {
  /** The way to it, in words. */
  readonly label: string
}

export const dropFolderOf = ({ location, name }: Folder): TargetFolder => ({ path: location, name })

/** All places that something can be moved to, the top first. */
export function moveTargetsOf(root: Folder, separator: string): readonly MoveTarget[] {
  const targets: MoveTarget[] = []
  const add = (folder: Folder, above: string): void => {
    const label = above === "" ? folder.name : `${above} ${separator} ${folder.name}`
    targets.push({ ...dropFolderOf(folder), label })
    for (const inside of folder.folders) add(inside, label)
  }
  add(root, "")
  return targets
}
