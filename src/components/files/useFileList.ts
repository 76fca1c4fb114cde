import { computed, getCurrentScope, reactive, shallowRef, watch } from 'vue'
import { openFile } from '@/app/files'
import { UploadRejected } from '@/app/upload'
import type { ChosenFile } from '@/host/media'
import { dialog } from '@/state/dialog'
import { showFormError } from '@/state/messages'
import type { FileRecord } from '@/types/common'
import { isAccepted } from '@/utils/fileTypes'
import { parseJson } from '@/utils/json'
import type { FileFieldProps, FileFieldSettings } from './fileFieldSettings'
import { createChosenRow, createStoredRow, hasTooMany, isUnfinished, maxFiles } from './fileRow'
import type { FileRow } from './fileRow'
import { useFileUpload } from './useFileUpload'
import { useBoundValue, useFormField } from '@/behaviors/useForm'
import { UserError } from '@/utils/userError'

/**
 * State of an upload field. Shows the files of its value, uploads new ones, and calls `onChange` with the list after
 * each change.
 */
export function useFileList(props: FileFieldProps, settings: FileFieldSettings, onChange: (files: FileRecord[]) => void) {
  const rows = shallowRef<FileRow[]>([])
  const uploadedRows = computed(() => rows.value.filter(({ record }) => !isUnfinished(record)))
  const files = computed(() => (settings.whenSent ? uploadedRows : rows).value.map(({ record }) => record))
  const notifyParent = () => onChange(files.value)

  function applyValue(getValue: FileRecord[]) {
    if (JSON.stringify(getValue) === JSON.stringify(files.value))
      return
    const remainingRows = [...rows.value]
    const newRows = getValue.map((record) => {
      const index = remainingRows.findIndex(row => [row.record.url, row.chosen?.url].includes(record.url))
      const [row] = index < 0 ? [] : remainingRows.splice(index, 1)
      // The parent may pass back a file as it was before its upload finished. Keep the current row.
      return row && (isUnfinished(row.record) || isUnfinished(record)) ? row : createStoredRow(record, settings, row?.key)
    })
    rows.value = settings.whenSent ? [...newRows, ...remainingRows.filter(({ record }) => isUnfinished(record))] : newRows
  }

  const getValue = useBoundValue(props)

  // Compare the content, because parents often pass a new empty list each time they render.
  watch(() => JSON.stringify(getValue() ?? ''), () => {
    const list = parseJson<unknown>(getValue(), undefined)
    if (Array.isArray(list))
      applyValue(list)
    else if (props.disabled && !getValue())
      rows.value = []
  }, { immediate: true })

  function update({ key }: FileRow, changes: Partial<FileRow>) {
    rows.value = rows.value.map(row => row.key === key ? { ...row, ...changes } : row)
  }

  function removeRow({ key }: FileRow) {
    rows.value = rows.value.filter(row => row.key !== key)
  }

  function showFailure(row: FileRow, reason: Error) {
    const failure = reason instanceof UploadRejected && settings.refusal ? settings.refusal : reason.message
    showFormError(failure)
    if (settings.dropsFailed)
      removeRow(row)
    else
      update(row, { record: { ...row.record, status: 'error' }, failure })
  }

  const scope = getCurrentScope()!
  /**
   * Whether a file still has to be uploaded. During its upload, it may have been stored for a draft, or the form may
   * have closed.
   */
  const isPending = ({ key }: FileRow) => scope.active && rows.value.some(row => row.key === key && isUnfinished(row.record))
  const { findWay, keep, letGo } = useFileUpload(props, settings, isPending)

  function setUploaded(row: FileRow, sent: Partial<FileRecord>) {
    const record: FileRecord = { ...row.record, ...sent, status: 'done' }
    update(row, { record: settings.whenSent?.(record) ?? record, failure: undefined })
    notifyParent()
  }

  /** Uploads files that were chosen together, all at the same time. */
  async function send(sending: FileRow[]) {
    const way = await findWay(sending[0].chosen?.shot)
    await Promise.all(sending.map(async (row) => {
      try {
        setUploaded(row, await way(row))
      }
      catch (reason) {
        if (!isPending(row))
          return
        showFailure(row, reason as Error)
        notifyParent()
      }
    }))
  }

  /** Stores files on the device that aren't uploaded yet, so that a draft can be saved immediately. */
  async function keepUnsent() {
    const unsent = rows.value.filter(({ chosen, record }) => chosen && isUnfinished(record))
    const kept = await Promise.all(unsent.map(row => keep(row).then(copy => setUploaded(row, copy), () => row)))
    if (kept.some(Boolean))
      throw new UserError('有文件未能存到本机，请勿离开此页')
  }

  /**
   * Returns the chosen files. Returns an empty array if the user has canceled, or after showing an error, for example
   * if a file type isn't allowed.
   */
  async function pick(choosing: Promise<ChosenFile[]>, isChecked = true) {
    try {
      const chosen = await choosing
      const refused = isChecked && chosen.find(({ url }) => !isAccepted(url, props.accept))
      if (!refused)
        return chosen
      showFormError(`上传文件不支持${/\.\w+$/.exec(refused.url)?.[0] ?? '此'}格式`)
    }
    catch (reason) {
      showFormError(reason instanceof UserError ? reason.message : '无法使用相机或相册，请在系统设置中开启权限')
    }
    return []
  }

  /** Adds chosen files and uploads them. Resolves when each upload has finished or failed. */
  async function add(chosen: ChosenFile[]) {
    if (!chosen.length)
      return
    letGo(chosen)
    if (hasTooMany(rows.value, chosen, settings))
      return showFormError(`图片或视频上传的总数量限制为${maxFiles}`)
    const shot = reactive({ time: Date.now() })
    const added = chosen.map(file => createChosenRow(file, settings, shot))
    for (const row of added) {
      rows.value = [...rows.value, row]
      if (!settings.whenSent)
        notifyParent()
    }
    await send(added)
  }

  async function retry(failedRows: FileRow[]) {
    const again = failedRows.map(row => ({ ...row, record: { ...row.record, status: 'uploading' as const } }))
    again.forEach(row => update(row, row))
    await Promise.all(again.map(row => send([row])))
  }

  function drop(row: FileRow) {
    removeRow(row)
    notifyParent()
  }

  function remove(row: FileRow) {
    dialog.confirm({ title: settings.removalTitle ?? '友情提示', content: '真的要删除吗?', confirmText: '删除' })
      .then(() => drop(row), ({ message }) => console.log(message))
  }

  const open = ({ record }: FileRow) => openFile(record, files.value, settings)

  /** Returns why the form can't be submitted yet, or "". Failed files only block it if the user can remove them. */
  function busy() {
    const unfinished = rows.value.filter(({ record }) => isUnfinished(record))
    const noun = unfinished.every(({ record }) => record.fileType === 'image') ? '图片' : '文件'
    if (unfinished.some(({ record }) => record.status === 'uploading'))
      return `${noun}上传中，请稍后提交`
    return unfinished.length && !props.disabled && props.canUpload !== false ? `上传${noun}错误，请删除后重新上传` : ''
  }

  useFormField({
    name: () => props.name,
    value: () => uploadedRows.value.map(({ record }) => record),
    // Files that aren't uploaded yet stay in the list.
    set: (wanted) => { rows.value = [...parseJson<FileRecord[]>(wanted, []).map(file => createStoredRow(file, settings)), ...rows.value.filter(({ record }) => isUnfinished(record))] },
    busy,
    keep: keepUnsent,
  })

  return { rows, files, pick, add, retry, remove, drop, open }
}
