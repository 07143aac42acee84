export { AppSearchParams } from "./AppSearchParams.tsx"
