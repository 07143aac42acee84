/*
 * Picks the component for the step that the current view asks for and hands it the shared props
 * along with that step.
 */
import { IdentifierStep } from "./IdentifierStep.tsx"
import { LoginMethodsStep } from "./LoginMethodsStep.tsx"
import { RegistrationStep } from "./RegistrationStep.tsx"
import type { StepProps } from "./stepProps.ts"
import { TwoFactorStep } from "./TwoFactorStep.tsx"
import { VerificationStep } from "./VerificationStep.tsx"

/** What the identity service wants to know next. */
export function SignInStepForm(props: Omit<StepProps<never>, "step">) {
  // Taken from the view, so step and view cannot disagree. Switching on step.screen also narrows
  // its type to what each component accepts.
  const { step } = props.view
  switch (step.screen) {
    case "identifier":
      return <IdentifierStep {...props} step={step} />
    case "login_methods":
      return <LoginMethodsStep {...props} step={step} />
    case "registration":
      return <RegistrationStep {...props} step={step} />
    case "verification":
      return <VerificationStep {...props} step={step} />
    case "two_factor":
      return <TwoFactorStep {...props} step={step} />
  }
}
