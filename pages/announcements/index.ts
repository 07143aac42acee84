export { ChatWorkUnificationIntroductionController } from "./introduction/ChatWorkUnificationIntroductionController.tsx"
