export { AccountForm } from "./AccountForm.tsx"
export { DeleteAccountSection } from "./deletion/DeleteAccountSection.tsx"
export { MultiFactorAuthSection } from "./second-factor/MultiFactorAuthSection.tsx"
