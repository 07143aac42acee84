export { useNowRefreshedAt } from "./useNowRefreshedAt.ts"
export { watchForWake } from "./watchForWake.ts"
