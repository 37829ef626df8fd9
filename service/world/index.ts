import './life'
