import { codeContract, type CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { serveContract, type ContractHandlers, type GroupHandlers } from "../base/serveContract.ts"

/** What answers the routes of one group. */
export type Handlers<Group extends keyof CodeContract> = GroupHandlers<CodeContract[Group]>

/** Serves the contract of coding. `prepare` runs before each answer. */
export const codeRouter = (
  handlers: ContractHandlers<CodeContract>,
  prepare: () => void
): CodeRouter => serveContract(codeContract, handlers, prepare)
