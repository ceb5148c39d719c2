import { reactive, ref, shallowRef, watch } from 'vue'
import type { cancelAppointment, WarehouseAppointment } from '@/api/warehouse-appointments'
import { orRenew } from '@/core/action'
import type { Errand } from '@/core/errand'
import type { PagedList } from '@/core/paged-list'

/** Until the warehouse has answered, either side can give it up. */
export function isUnanswered({ status }: WarehouseAppointment): boolean {
  return Number(status) === 1
}

/** For the `reason-sheet` in which one of them is given up. It closes when the other side has settled it meanwhile. */
export function useRefusal(
  appointments: PagedList<WarehouseAppointment>,
  refuse: typeof cancelAppointment,
  renew: () => void,
) {
  const subject = shallowRef<WarehouseAppointment>()
  const shown = ref(false)

  function open(appointment: WarehouseAppointment) {
    subject.value = appointment
    shown.value = true
  }

  watch(
    () => appointments.rows.some((row) => row.appointmentId === subject.value?.appointmentId && isUnanswered(row)),
    (isOpen) => (shown.value &&= isOpen),
  )

  const send = (reason: string, errand: Errand) => orRenew(refuse(subject.value!.appointmentId, reason, errand), renew)

  return reactive({ subject, shown, open, send })
}
