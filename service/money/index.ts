import './audit'
import './recharge'
