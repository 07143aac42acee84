import { pageExpression } from "../snapshots/pageExpression.ts"

/** Without a target it is about the field that has the keyboard. */
export const buildPrepareFillTargetExpression = (clear: boolean, target?: string): string =>
  pageExpression("prepareFillTarget", { target, clear })
