import type { LocalProject, Project } from "#shared/service/code/projects.ts"
import type { CodeClient } from "../../../service/code-procedures/index.ts"
import type { FolderRepository } from "../repositories/folderRepository.ts"
import type { ProjectDialogDraft } from "./projectDialogState.ts"

/**
 * Makes the project where it belongs: on this machine for a folder alone, in the cloud for repositories, and
 * in both places for a folder with more than its files.
 */
export async function createProject(
  { projects, projectLinks }: CodeClient,
  { name: typedName, instructions: typed = "", repositories, rootPath }: ProjectDialogDraft,
  ofFolder: FolderRepository | undefined
): Promise<Project> {
  const name = typedName.trim()
  const instructions = typed.trim() === "" ? {} : { instructions: typed }
  if (rootPath === undefined) {
    return projects.create.mutate({ name, ...instructions, repositories })
  }
  if (repositories.length === 0 && !instructions.instructions) {
    return projects.createLocal.mutate({ rootPath, name })
  }
  // Left out, they are what the folder was cloned from, which the cloud can read only at GitHub.
  const usesRemote = repositories.length === 0 && ofFolder?.provider === "github"
  const { link, cloudProjectId } = await projectLinks.createCloudProject.mutate({
    rootPath,
    projectName: name,
    ...instructions,
    ...(!usesRemote && { repositories })
  })
  const made: LocalProject = {
    kind: "local",
    id: link.projectId,
    name,
    rootPaths: [link.directoryPath],
    cloudProjectId,
    cloudProject: null
  }
  // It is there, whether or not somebody can say more of it now.
  return projects.byId.query({ id: link.projectId }).catch(() => made)
}
