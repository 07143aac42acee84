import type { ContractRouter } from "../../ContractRouter.ts"
import type { CodeContract } from "./codeContract.ts"

/** What clients are typed with, whoever serves it. */
export type CodeRouter = ContractRouter<CodeContract>
