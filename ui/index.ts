export { default as ActionButton } from './ActionButton.vue'
export { default as PageFrame } from './PageFrame.vue'
