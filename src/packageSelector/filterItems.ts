import type { FilterItem } from '@/components/filterPanel/types'

export function textItem(title: string, dataIndex: string, placeholder = '请填写'): FilterItem {
  return { title, dataIndex, searchKey: dataIndex, type: 'input', inputType: 'text', placeholder, default: true, value: '' }
}

/** Whether something has been finished; at first only what has not shows. */
export function progressItem(title: string, dataIndex: string): FilterItem {
  const options = ['全部', '已完成', '未完成'].map((text, value) => ({ text, value }))
  return { title, dataIndex, searchKey: dataIndex, type: 'radio-button', options, default: true, value: 2 }
}
