import { ShareDiscoveryDialog } from "../../../parts/sharing/index.ts"
import { usePluginShareData } from "./usePluginShareData.ts"

export interface PluginShareDialogProps {
  readonly pluginId: string
  readonly onClose: () => void
}

/** Shares the user's own plugin with people, groups and the workspace. */
export const PluginShareDialog = ({ pluginId, onClose }: PluginShareDialogProps) => (
  <ShareDiscoveryDialog
    open
    onOpenChange={(isOpen) => isOpen || onClose()}
    context={usePluginShareData(pluginId)}
  />
)
