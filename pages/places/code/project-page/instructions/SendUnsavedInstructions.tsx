import { useEffect } from "react"
import { logFailure } from "../../../../base/telemetry/index.ts"
import {
  cloudProjectOf,
  getInstructionsDraft,
  showInstructionsDraft,
  unsavedInstructions
} from "../../../../coding/projects/index.ts"
import { useSession } from "../../../../service/account/index.ts"
import {
  useCodeTRPC,
  useCodeTRPCClient,
  useOptionalCodeTRPC
} from "../../../../service/code-procedures/index.ts"
import { extractProcedureErrorDetails } from "../../../../service/query/index.ts"

/** What was written when the app ended is saved with its next start, and not only where it was written. */
export const SendUnsavedInstructions = () => (useOptionalCodeTRPC() ? <SendNow /> : null)

function SendNow(): null {
  const procedures = useCodeTRPC()
  const { projects } = useCodeTRPCClient()
  const account = useSession()?.session
  useEffect(() => {
    const send = async (): Promise<void> => {
      if (!account) return
      const unsaved = unsavedInstructions(account)
      await unsaved.whenLoaded()
      for (const [id] of unsaved.find()) {
        try {
          const project = await projects.byId.query({ id })
          if (!cloudProjectOf(project)) throw new Error("The cloud is away")
          // As if somebody had opened the project and left it.
          showInstructionsDraft(getInstructionsDraft(project, unsaved, procedures))()
        } catch (error) {
          logFailure("Instructions of the last time still wait", { error })
          // Nobody will ever ask for them again.
          const isGone = extractProcedureErrorDetails(error)?.code === "NOT_FOUND"
          if (isGone) unsaved.forget(id)
        }
      }
    }
    void send()
  }, [account, projects, procedures])
  return null
}
