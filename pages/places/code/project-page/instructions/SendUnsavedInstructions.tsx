import { useEffect } from "react"
import {
  forgetUnsavedInstructions,
  getInstructionsDraft,
  listUnsavedInstructions,
  showInstructionsDraft
} from "../../../../coding/projects/index.ts"
import { useSession } from "../../../../service/account/index.ts"
import {
  useCodeTRPC,
  useCodeTRPCClient,
  useOptionalCodeTRPC
} from "../../../../service/code-procedures/index.ts"
import { getDraftStore } from "../../../../service/kept/index.ts"
import { extractProcedureErrorDetails } from "../../../../service/query/index.ts"

/** What was written when the app ended is saved with its next start, and not only where it was written. */
export const SendUnsavedInstructions = () => (useOptionalCodeTRPC() ? <SendNow /> : null)

function SendNow(): null {
  const procedures = useCodeTRPC()
  const { projects } = useCodeTRPCClient()
  const account = useSession()?.session
  const store = account && getDraftStore(account)
  useEffect(() => {
    const send = async (): Promise<void> => {
      await store?.whenLoaded()
      if (!store) return
      for (const id of listUnsavedInstructions(store)) {
        try {
          const project = await projects.byId.query({ id })
          // As if somebody had opened the project and left it.
          showInstructionsDraft(getInstructionsDraft(project, store, procedures))()
        } catch (error) {
          console.warn("Instructions of the last time still wait", { error })
          // Nobody will ever ask for them again.
          const isGone = extractProcedureErrorDetails(error)?.code === "NOT_FOUND"
          if (isGone) forgetUnsavedInstructions(store, id)
        }
      }
    }
    void send()
  }, [store, projects, procedures])
  return null
}
