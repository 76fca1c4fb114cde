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
import { createChosenRow, createRowFromValue, hasTooMany, isUnfinished, maxFiles } from './fileRow'
import type { FileRow } from './fileRow'
import { useFileUpload } from './useFileUpload'
import { useBoundValue, useFormField } from '@/behaviors/useForm'
import { UserError } from '@/utils/userError'

/**
 * Provides the files of an upload field. Initially, these are the files of its value. Uploads added files, and calls
 * `onChange` with the list after each change.
 */
export function useFileList(props: FileFieldProps, settings: FileFieldSettings, onChange: (files: FileRecord[]) => void) {
  const rows = shallowRef<FileRow[]>([])
  const uploadedRows = computed(() => rows.value.filter(({ record }) => !isUnfinished(record)))
  const files = computed(() => (settings.convertUploaded ? uploadedRows : rows).value.map(({ record }) => record))
  const notifyParent = () => onChange(files.value)

  function applyValue(newFiles: FileRecord[]) {
    if (JSON.stringify(newFiles) === JSON.stringify(files.value))
      return
    const remainingRows = [...rows.value]
    const newRows = newFiles.map((record) => {
      const index = remainingRows.findIndex(row => [row.record.url, row.chosenFile?.url].includes(record.url))
      const [row] = index < 0 ? [] : remainingRows.splice(index, 1)
      // The parent may pass back a file as it was before its upload finished. Keep the current row.
      return row && (isUnfinished(row.record) || isUnfinished(record)) ? row : createRowFromValue(record, settings, row?.key)
    })
    // With `convertUploaded`, the parent doesn't get unfinished files, so they aren't in its list.
    rows.value = settings.convertUploaded ? [...newRows, ...remainingRows.filter(({ record }) => isUnfinished(record))] : newRows
  }

  const getValue = useBoundValue(props)

  // Compare the content, because parents often pass a new empty list each time they render.
  watch(() => JSON.stringify(getValue() ?? ''), () => {
    const list = parseJson<unknown>(getValue(), undefined)
    if (Array.isArray(list))
      applyValue(list)
    // Unlike an empty list, a missing value only clears disabled fields. Others keep the user's files.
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
    const error = reason instanceof UploadRejected && settings.rejectionMessage ? settings.rejectionMessage : reason.message
    showFormError(error)
    if (settings.removesFailed)
      removeRow(row)
    else
      update(row, { record: { ...row.record, status: 'error' }, error })
  }

  const scope = getCurrentScope()!
  /**
   * Whether a file still has to be uploaded. Becomes false during the upload if the page removes the file, if the user
   * closes the form, or if the file is stored for a draft.
   */
  const isPending = ({ key }: FileRow) => scope.active && rows.value.some(row => row.key === key && isUnfinished(row.record))
  const { getSendFunction, storeFile, deleteOnClose } = useFileUpload(props, settings, isPending)

  function setDone(row: FileRow, changes: Partial<FileRecord>) {
    const record: FileRecord = { ...row.record, ...changes, status: 'done' }
    update(row, { record: settings.convertUploaded?.(record) ?? record, error: undefined })
    notifyParent()
  }

  /** Uploads files that were chosen together. */
  async function upload(newRows: FileRow[]) {
    const sendFile = await getSendFunction(newRows[0].chosenFile?.shot)
    await Promise.all(newRows.map(async (row) => {
      try {
        setDone(row, await sendFile(row))
      }
      catch (reason) {
        if (!isPending(row))
          return
        showFailure(row, reason as Error)
        notifyParent()
      }
    }))
  }

  /** Stores unsent files on the device, including failed uploads, so that a draft can be saved immediately. */
  async function storeUnsentFiles() {
    const unsentRows = rows.value.filter(({ chosenFile, record }) => chosenFile && isUnfinished(record))
    const results = await Promise.all(unsentRows.map(row => storeFile(row).then(changes => setDone(row, changes), () => row)))
    if (results.some(Boolean))
      throw new UserError('有文件未能存到本机，请勿离开此页')
  }

  /**
   * Waits until the user has chosen files and returns them. Returns an empty array if the user has canceled, or after
   * showing an error, for example if a file type isn't allowed.
   */
  async function getChosenFiles(choosing: Promise<ChosenFile[]>, checksType = true) {
    try {
      const chosenFiles = await choosing
      const rejectedFile = checksType && chosenFiles.find(({ url }) => !isAccepted(url, props.accept))
      if (!rejectedFile)
        return chosenFiles
      showFormError(`上传文件不支持${/\.\w+$/.exec(rejectedFile.url)?.[0] ?? '此'}格式`)
    }
    catch (reason) {
      showFormError(reason instanceof UserError ? reason.message : '无法使用相机或相册，请在系统设置中开启权限')
    }
    return []
  }

  /** Adds chosen files and uploads them. Resolves when each upload has finished or failed. */
  async function add(chosenFiles: ChosenFile[]) {
    if (!chosenFiles.length)
      return
    deleteOnClose(chosenFiles)
    if (hasTooMany(rows.value, chosenFiles, settings))
      return showFormError(`图片或视频上传的总数量限制为${maxFiles}`)
    // The time and place that all these files share.
    const shot = reactive({ time: Date.now() })
    const addedRows = chosenFiles.map(file => createChosenRow(file, settings, shot))
    for (const row of addedRows) {
      rows.value = [...rows.value, row]
      if (!settings.convertUploaded)
        notifyParent()
    }
    await upload(addedRows)
  }

  async function retry(failedRows: FileRow[]) {
    const retriedRows = failedRows.map(row => ({ ...row, record: { ...row.record, status: 'uploading' as const } }))
    retriedRows.forEach(row => update(row, row))
    await Promise.all(retriedRows.map(row => upload([row])))
  }

  function removeWithoutConfirmation(row: FileRow) {
    removeRow(row)
    notifyParent()
  }

  /** Asks for confirmation and removes the file. */
  function remove(row: FileRow) {
    dialog.confirm({ title: settings.deleteTitle ?? '友情提示', content: '真的要删除吗?', confirmText: '删除' })
      .then(() => removeWithoutConfirmation(row), ({ message }) => console.log(message))
  }

  const open = ({ record }: FileRow) => openFile(record, files.value, settings)

  /** Returns why the form can't be submitted, or "". Failed files only block it if the user can remove them. */
  function getBlockingReason() {
    const unfinishedRows = rows.value.filter(({ record }) => isUnfinished(record))
    const noun = unfinishedRows.every(({ record }) => record.fileType === 'image') ? '图片' : '文件'
    if (unfinishedRows.some(({ record }) => record.status === 'uploading'))
      return `${noun}上传中，请稍后提交`
    return unfinishedRows.length && !props.disabled && props.canUpload !== false ? `上传${noun}错误，请删除后重新上传` : ''
  }

  useFormField({
    name: () => props.name,
    value: () => uploadedRows.value.map(({ record }) => record),
    // Files that aren't uploaded yet stay in the list.
    set: (newValue) => {
      rows.value = [
        ...parseJson<FileRecord[]>(newValue, []).map(file => createRowFromValue(file, settings)),
        ...rows.value.filter(({ record }) => isUnfinished(record)),
      ]
    },
    getBlockingReason,
    storeFiles: storeUnsentFiles,
  })

  return { rows, files, getChosenFiles, add, retry, remove, removeWithoutConfirmation, open }
}
