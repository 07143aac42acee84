export { apiWithoutReact, installLink, procedureUtils } from "./procedures.ts"
export { queryClient } from "./queryClient.ts"
export {
  installPersistence,
  persistQuery,
  restoreQueries,
  type QueryPersistence
} from "./queryPersistence.ts"
