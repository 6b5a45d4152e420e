export { default as ActionButton } from './ActionButton.vue'
export { default as PagedList } from './PagedList.vue'
export { default as PageFrame } from './PageFrame.vue'
export { usePagedList, type PagedListModel, type PagedListOptions } from './paged-list'
