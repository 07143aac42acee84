import { useSivoStableCallback } from "../../base/design-system/index.ts"

/** A function that stays the same for the component's whole life and calls the latest `callback`. */
export const useRenderSafeEvent = useSivoStableCallback
