export { isFormSubmissionCommand, type AuthCommand, type FormSubmission } from "./authCommands.ts"
export type {
  AuthSnapshot,
  DesktopAuthView,
  OidcView,
  SignInAttemptView,
  SignInProblem
} from "./authSnapshot.ts"
export { isSameAccount } from "./isSameAccount.ts"
export type { AccountIdentity, KeyRingState } from "./rpc.ts"
export {
  twoFactorMethods,
  type SignInMessage,
  type SignInProvider,
  type SignInStep,
  type TwoFactorMethod
} from "./signInSteps.ts"
