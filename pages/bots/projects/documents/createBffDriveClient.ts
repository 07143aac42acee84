import type { DadiVudClient } from "../../procedures/index.ts"

/** The files of a project, which is named by its short id. */
export const createBffDriveClient = ({ projectDrive }: Pick<DadiVudClient, "projectDrive">) => ({
  listDrive: async (projectId: string) => (await projectDrive.list.query({ projectId })).documents,
  readDriveFile: (projectId: string, path: string) => projectDrive.read.query({ projectId, path }),
  /** As an address of its own: it leaves nothing behind at the app's. */
  async readDriveImage(projectId: string, path: string) {
    const answer = await projectDrive.readImage.query({ projectId, path })
    if (answer.kind !== "image") return answer
    const { mimeType, base64 } = answer
    return { kind: "image" as const, src: `data:${mimeType};base64,${base64}` }
  }
})
