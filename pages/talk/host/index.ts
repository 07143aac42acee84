export { appContextSource, type TakenAppContext } from "./appContext.ts"
export { enteredValuesSource } from "./enteredValues.ts"
