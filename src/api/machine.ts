import { post } from './endpoint'

export const machineFind = post('/machine/list')
export const machineByFilterView = post('/machine/list_by_filter_view')
export const machineDetail = post('/machine/detail')
export const machineAdd = post('/machine/add')
export const machineEdit = post('/machine/edit')
export const machineDel = post('/machine/del')
export const statusCount = post('/machine/status_statistics')
export const machineFindByPubCraftId = post('/produce_bill_craft/get_machine_list')
