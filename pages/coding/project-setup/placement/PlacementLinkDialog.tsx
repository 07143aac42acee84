import { useSyncExternalStore } from "react"
import { folderRepository } from "../repositories/folderRepository.ts"
import { LateLinkProjectPickerDialog } from "./lateLinkProjectPickerDialog.ts"
import type { LinkableFolder, SessionPlacementFlow } from "./SessionPlacementFlow.ts"

/** Asks what a chosen place needs to know. */
export function PlacementLinkDialog({ flow }: { readonly flow: SessionPlacementFlow }) {
  const { linkFolder } = useSyncExternalStore(flow.subscribe, flow.getState)
  if (!linkFolder) return null
  const { resolved, purpose, projectName } = linkFolder
  return (
    <LateLinkProjectPickerDialog
      rootPath={resolved.root.directoryPath}
      projectName={projectName}
      hasCloudRepository={hasCloudRepository(resolved)}
      purpose={purpose}
      initialSavedLink={resolved.savedLink}
      onOpenChange={(isOpen) => {
        // What was chosen goes on by itself.
        if (!isOpen && flow.getState().linkFolder) flow.cancel()
      }}
      onLinked={(linked) => void flow.completeLink(linked)}
      onKept={({ projectId }) => void flow.onProjectCreated({ id: projectId })}
    />
  )
}

/** Of a folder's remote, the cloud can read what lies at GitHub. */
export const hasCloudRepository = ({ root }: LinkableFolder): boolean =>
  folderRepository(root)?.provider === "github"
