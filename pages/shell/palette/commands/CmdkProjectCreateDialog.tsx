/*
 * Shows the form for a new project in a dialog that is open as long as it is mounted. The owner
 * therefore has to unmount it in "onClose", which is called on dismissal and after success.
 */
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { SivoDialog } from "../../../base/design-system/index.ts"
import { ProjectCreateDialogContent } from "../../../places/chat/index.ts"
import {
  getProductProjectRoute,
  useAppNavigationActions
} from "../../../service/navigation/index.ts"

export interface CmdkProjectCreateDialogProps {
  readonly productType: ProductType
  readonly onClose: () => void
}

/** Makes a project, and leads to its page. */
export function CmdkProjectCreateDialog({ productType, onClose }: CmdkProjectCreateDialogProps) {
  const { push } = useAppNavigationActions()
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <ProjectCreateDialogContent
        source="cmdk"
        productType={productType}
        onCreateSuccess={({ id }) => {
          // Closes first, so that the dialog is dismissed before the new project's page is asked
          // for.
          onClose()
          push(getProductProjectRoute(productType, id))
        }}
      />
    </SivoDialog>
  )
}
